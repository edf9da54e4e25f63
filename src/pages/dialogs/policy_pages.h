#pragma once
#include "core/widgets/page_controller.h"
#include <QtQml/qqmlregistration.h>

// Our policies, which open in the browser.
class PolicyPages : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList titles READ titles CONSTANT FINAL)
public:
    using PageController::PageController;
    QStringList titles() const;
    Q_INVOKABLE void open(int index);   // says what to do when no browser opens

signals:
    void opened();

protected:
    void start() override {}

private:
    static Task<> openNow(QPointer<PolicyPages> self, QUrl page);
};
