#pragma once
// The owner's restaurants, and which of them cook for the others.
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class OutletsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString sharedMenu READ sharedMenu NOTIFY changed FINAL)      // whose menu goes where
    Q_PROPERTY(QVariant outlets READ outlets NOTIFY changed FINAL)           // {id, text, help, kitchen}
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // why there may be others than these
public:
    using RestaurantPage::RestaurantPage;
    QString sharedMenu() const;
    QVariantList outlets() const;
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void setKitchen(const QString &outletId, bool isKitchen);

protected:
    void start() override;
    void fetch() override { refresh(); }

private:
    static Task<> load(QPointer<OutletsController> self);
    static Task<> save(QPointer<OutletsController> self, QString outletId, bool isKitchen);

    bool m_loading = false, m_saving = false;
    QString m_error;
};
