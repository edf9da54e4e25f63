#pragma once
// The home of a signed-in person on a phone or tablet: who they are, in which restaurant, and where they can go from there.
#include "core/widgets/page_controller.h"
#include "features/account/account.h"
#include "features/delivery/deliveries.h"
#include "pages/home/more_rows.h"
#include <QtQml/qqmlregistration.h>

class SessionController;

class HomeController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString restaurantId READ restaurantId NOTIFY changed FINAL)
    Q_PROPERTY(QString restaurantName READ restaurantName NOTIFY changed FINAL)
    Q_PROPERTY(QString initials READ initials NOTIFY changed FINAL)
    Q_PROPERTY(QString logoKey READ logoKey NOTIFY changed FINAL)                   // empty: none
    Q_PROPERTY(QString place READ place NOTIFY changed FINAL)                       // "Karnataka, India · Owner"
    Q_PROPERTY(QString person READ person NOTIFY changed FINAL)
    Q_PROPERTY(QString version READ version CONSTANT FINAL)
    Q_PROPERTY(QString onlyPage READ onlyPage NOTIFY changed FINAL)                 // in place of all places, for who has one task
    Q_PROPERTY(bool alsoDelivers READ alsoDelivers NOTIFY changed FINAL)            // besides selling
    Q_PROPERTY(bool delivering READ isDelivering WRITE setDelivering NOTIFY changed FINAL)   // … and that is what they do now
    Q_PROPERTY(bool canSeeReports READ canSeeReports NOTIFY changed FINAL)
    Q_PROPERTY(bool closesDays READ closesDays NOTIFY changed FINAL)                // the restaurant does, and this person may
    Q_PROPERTY(QVariant restaurants READ restaurants NOTIFY changed FINAL)          // of the account: id, name, initials, place
    Q_PROPERTY(bool canAddRestaurant READ canAddRestaurant NOTIFY changed FINAL)
    Q_PROPERTY(QVariant main READ main NOTIFY changed FINAL)                        // of "More": {text, detail, icon, page}
    Q_PROPERTY(QVariant groups READ groups NOTIFY changed FINAL)                    // {title, rows}
    Q_PROPERTY(QVariant device READ device NOTIFY changed FINAL)
    Q_PROPERTY(bool syncing MEMBER m_syncing NOTIFY changed FINAL)
public:
    using PageController::PageController;
    QString restaurantId() const { return m_restaurant.id; }
    QString restaurantName() const { return m_restaurant.name; }
    QString initials() const { return m_restaurant.initials(); }
    QString logoKey() const;
    QString place() const;
    QString person() const;
    QString version() const;
    QString onlyPage() const;
    bool alsoDelivers() const;
    bool isDelivering() const { return alsoDelivers() && m_delivering && m_delivering->valueOr(false); }
    void setDelivering(bool delivers);
    bool canSeeReports() const { return m_restaurant.canSeeReports(); }
    bool closesDays() const;
    QVariantList restaurants() const;
    bool canAddRestaurant() const;
    QVariantList main() const;
    QVariantList groups() const;
    QVariantList device() const;

    // Each asks for the PIN where one guards it, and then says where it leads.
    Q_INVOKABLE void open(const QString &page);
    Q_INVOKABLE void enter(const QString &place);
    Q_INVOKABLE void closeDay();
    Q_INVOKABLE void switchRestaurant(const QString &id);
    Q_INVOKABLE void addRestaurant();
    Q_INVOKABLE void syncNow();
    Q_INVOKABLE void help();
    Q_INVOKABLE void tellOfRights();         // when a page has closed
    Q_INVOKABLE void signOut();              // asks first

signals:
    void changed();
    void opened(const QString &page);
    void entered(const QString &place);
    void closing(int day);
    void withdrawn(const QStringList &pages);      // the person may no longer see them; none named: any

protected:
    void start() override;

private:
    void follow();
    void followOwn();
    static Task<> sync(QPointer<HomeController> home);
    static Task<> lookForShopOrders(QPointer<HomeController> home);
    static Task<> askAndClose(QPointer<HomeController> home);
    static Task<> go(QPointer<HomeController> home, std::optional<PinAction> guard, void (HomeController::*arrived)(const QString &), QString where);

    std::shared_ptr<SessionController> m_session;
    Restaurant m_restaurant;
    std::shared_ptr<Live<bool>> m_delivering;                        // as this device keeps it for the restaurant
    std::shared_ptr<Live<Deliveries>> m_deliveries;
    bool m_bringsSome = false;
    std::vector<MoreGroup> m_more;
    bool m_hasShopOrders = false;
    bool m_syncing = false;
};
