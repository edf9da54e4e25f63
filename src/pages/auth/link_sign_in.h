#pragma once
#include "core/widgets/page_controller.h"
#include "features/auth/sign_in_flow.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

class AppLinks;

// Follows the links that sign this device in, for the page on which signing in begins. Somebody who didn't agree to one yet is asked.
class LinkSignIn : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool busy READ isBusy NOTIFY changed FINAL)   // somebody is being signed in: further links wait
public:
    using PageController::PageController;
    bool isBusy() const { return m_busy; }

signals:
    void changed();

protected:
    void start() override;
    void setBusy(bool busy);

private:
    using Self = QPointer<LinkSignIn>;
    static Task<> follow(Self self, QString secret, bool agreed);
    static Task<std::optional<Account>> collect(Self self, QString secret, bool agreed);
    void takeLink();

    std::shared_ptr<AppLinks> m_links;
    bool m_busy = false;
};
