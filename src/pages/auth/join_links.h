#pragma once
// Links with which somebody joins a restaurant's staff: one that starts the program, those that arrive while it runs, and one
// with which it was installed.
#include "core/async/task.h"
#include "core/providers.h"
#include <QObject>
#include <optional>

class JoinLinks : public QObject, public std::enable_shared_from_this<JoinLinks> {
    Q_OBJECT
public:
    explicit JoinLinks(Providers &providers);
    static std::shared_ptr<JoinLinks> build(Providers &providers) { return std::make_shared<JoinLinks>(providers); }

    Task<> openFirst();                          // of the start, once the first screen shows

private:
    Task<std::optional<QString>> firstCode();
    void follow(const QString &code);

    Providers &m_providers;
};
