#pragma once
#include "core/widgets/page_controller.h"
#include <QtQml/qqmlregistration.h>

class SessionController;

// Finds out who is signed in, then leads to where they belong.
class SplashController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString problem READ problem NOTIFY problemChanged FINAL)   // empty while all is well
public:
    using PageController::PageController;
    QString problem() const { return m_problem; }
    Q_INVOKABLE void tryAgain() { begin(0); }

signals:
    void problemChanged();

protected:
    void start() override { begin(1800); }

private:
    void begin(int brandMoment);   // milliseconds that the name still shows once the session is known
    static Task<> decide(QPointer<SplashController> self, std::shared_ptr<SessionController> session, int brandMoment);
    void show(const QString &problem);

    QString m_problem;
};
