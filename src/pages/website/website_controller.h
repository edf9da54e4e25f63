#pragma once
// The restaurant's website for guests: its name, what they can do there, and the codes that lead to it.
#include "features/delivery/delivery_settings.h"
#include "features/tables/floor.h"
#include "features/website/site_name.h"
#include "pages/forms/restaurant_page.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>
#include <QVariant>

class WebsiteController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool loading MEMBER m_isLoading NOTIFY changed FINAL)
    Q_PROPERTY(QString loadError MEMBER m_loadError NOTIFY changed FINAL)
    Q_PROPERTY(QString name MEMBER m_name NOTIFY changed FINAL)              // empty: it has none yet
    Q_PROPERTY(QString typed MEMBER m_typed NOTIFY changed FINAL)
    Q_PROPERTY(QString domain READ domain CONSTANT FINAL)
    Q_PROPERTY(QString address READ address NOTIFY changed FINAL)
    Q_PROPERTY(QVariant suggestions READ suggestions NOTIFY changed FINAL)
    Q_PROPERTY(QString answer READ answer NOTIFY changed FINAL)              // what the server says about the typed name
    Q_PROPERTY(bool free MEMBER m_isFree NOTIFY changed FINAL)
    Q_PROPERTY(bool claiming MEMBER m_isClaiming NOTIFY changed FINAL)
    Q_PROPERTY(bool live READ isLive NOTIFY changed FINAL)
    Q_PROPERTY(QVariant switches READ switches NOTIFY changed FINAL)         // {key, title, subtitle, on, enabled}
    Q_PROPERTY(bool takesRatings READ takesRatings NOTIFY changed FINAL)
    Q_PROPERTY(QString reviewLink READ reviewLink NOTIFY changed FINAL)
    Q_PROPERTY(QVariant codes READ codes NOTIFY changed FINAL)               // {tableId, name, section}; the whole menu's has no table

    Q_PROPERTY(QString deliveryHelp READ deliveryHelp NOTIFY changed FINAL)
    Q_PROPERTY(bool delivers READ delivers NOTIFY changed FINAL)
    Q_PROPERTY(bool mayDeliver READ mayDeliver NOTIFY changed FINAL)         // turn it on or off
    Q_PROPERTY(bool maySetHours READ maySetHours NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap deliveryHours READ deliveryHours NOTIFY changed FINAL)   // {from, until, text}; none: the opening hours
    Q_PROPERTY(bool maySetDelivery READ maySetDelivery NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString domain() const;
    QString address() const;
    QStringList suggestions() const { return m_name.isEmpty() ? m_suggestions : QStringList(); }
    QString answer() const { return m_isChecking ? QStringLiteral("Checking…") : m_answer; }
    bool isLive() const;
    QVariantList switches() const;
    bool takesRatings() const;
    QString reviewLink() const;
    QVariantList codes() const;
    QString deliveryHelp() const;
    bool delivers() const { return delivery().webOn; }
    bool mayDeliver() const;
    bool maySetHours() const { return !m_name.isEmpty() && can("settings"); }
    QVariantMap deliveryHours() const;
    bool maySetDelivery() const;

    Q_INVOKABLE void type(const QString &name);
    Q_INVOKABLE void claim();
    Q_INVOKABLE void copyLink();
    Q_INVOKABLE void openSite();
    Q_INVOKABLE void turn(const QString &key, bool on);                      // of `switches`, or "dl" for deliveries
    Q_INVOKABLE void editReviewLink();
    Q_INVOKABLE void showCode(const QString &tableId);                       // empty: that of the whole menu
    Q_INVOKABLE void followOpeningHours(bool follow);
    Q_INVOKABLE void openDelivery();                                         // settings, where phones have them; a PIN may guard them
    Q_INVOKABLE void setHours(int from, int until);                          // minutes after midnight

protected:
    void start() override;
    void fetch() override;

private:
    DeliverySettings delivery() const;
    void save(const QString &path, Json value);
    void check();
    static Task<> load(QPointer<WebsiteController> self);
    static Task<> ask(QPointer<WebsiteController> self, QString name);
    static Task<> take(QPointer<WebsiteController> self, QString name);
    static Task<> enterDelivery(QPointer<WebsiteController> self);
    static Task<> askReviewLink(QPointer<WebsiteController> self);

    Shown<Floor> m_floor;
    QTimer m_typing;
    QString m_name, m_typed, m_answer, m_loadError;
    QStringList m_suggestions;
    bool m_isLoading = true, m_isFree = false, m_isChecking = false, m_isClaiming = false;
};
