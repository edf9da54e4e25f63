#pragma once
// On a phone the store that the program came from updates it.
#include "core/async/task.h"
#include "core/providers.h"
#include <QObject>

class UpdateBackend {
public:
    virtual ~UpdateBackend() = default;
    static std::shared_ptr<UpdateBackend> build(Providers &providers);
    virtual Task<> openStore() = 0;          // at the page of this program
};

class PlayUpdateBackend : public UpdateBackend {
public:
    Task<> openStore() override;
};

class UpdateController : public QObject, public std::enable_shared_from_this<UpdateController> {
    Q_OBJECT
public:
    explicit UpdateController(std::shared_ptr<UpdateBackend> backend) : m_backend(std::move(backend)) {}
    static std::shared_ptr<UpdateController> build(Providers &providers);

    bool isRequired() const { return m_required; }
    void setRequired(bool required);         // no store asks for it by itself
    Task<> updateNow();

signals:
    void changed();

private:
    std::shared_ptr<UpdateBackend> m_backend;
    bool m_required = false;
};
