#pragma once
#include "core/widgets/page_controller.h"
#include "features/account/account.h"
#include <QtQml/qqmlregistration.h>

// Who brought the restaurant to us, and sells it printers and paper.
class SalesPartner : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString restaurantId MEMBER m_restaurantId NOTIFY changed FINAL)
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)
    Q_PROPERTY(QString phone READ phone NOTIFY changed FINAL)        // as it is shown; empty: none
public:
    using PageController::PageController;
    QString name() const;
    QString phone() const { return agent().phoneShown(); }
    Q_INVOKABLE void call();
    Q_INVOKABLE void chat();
    Q_INVOKABLE void askTillora();

signals:
    void changed();

protected:
    void start() override;

private:
    const Restaurant *restaurant() const;
    SalesAgent agent() const;

    QString m_restaurantId;
};
