#pragma once
#include "core/widgets/page_controller.h"
#include <QtQml/qqmlregistration.h>
#include <QVariant>

// The ways in which the signed-in person can sign in, and how they add one or have the account deleted.
class SignInMethods : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList methods READ methods NOTIFY changed FINAL)       // text, icon, value: empty when it isn't there, page: that adds it
    Q_PROPERTY(QString identity READ identity NOTIFY changed FINAL)          // as the support team knows them
public:
    using PageController::PageController;
    QVariantList methods() const;
    QString identity() const;
    Q_INVOKABLE void askToDeleteAccount();                                   // support does it

signals:
    void changed();

protected:
    void start() override;

private:
    static Task<> askForDeletion(QPointer<SignInMethods> self, bool isOwner);
};
