#pragma once
#include "core/widgets/page_controller.h"
#include <QtQml/qqmlregistration.h>

// The ways to our support team, which version this is, and signing out.
class HelpController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString version READ version CONSTANT FINAL)
    Q_PROPERTY(QString rights READ rights CONSTANT FINAL)
public:
    using PageController::PageController;
    QString version() const;
    QString rights() const;
    Q_INVOKABLE void contactSupport();
    Q_INVOKABLE void signOut();

protected:
    void start() override {}
};
