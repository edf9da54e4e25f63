#pragma once
// What the controllers of pages share that edit a restaurant's settings.
#include "core/widgets/page_controller.h"
#include "features/account/account.h"

class SettingsPage : public PageController {
    Q_OBJECT
    Q_PROPERTY(QString restaurantId MEMBER m_restaurantId NOTIFY changed FINAL)
public:
    using PageController::PageController;

signals:
    void changed();

protected:
    // As the account holds it now: its settings may have changed since the page was opened, and the right to change them.
    const Restaurant *restaurant() const;
    bool may(const QString &action) const;   // or says who can: "change the logo"

    QString m_restaurantId;
};
