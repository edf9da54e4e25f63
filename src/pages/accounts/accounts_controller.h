#pragma once
// Where the restaurant's money lies: its accounts in their groups, and what they add up to.
#include "core/widgets/row_list.h"
#include "features/data/money_models.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

struct ListedAccount {
    Q_GADGET
    Q_PROPERTY(QString accountId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QString sign MEMBER icon FINAL)               // its icon
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(bool owed MEMBER owed FINAL)                  // by the restaurant, on its own credit card
    Q_PROPERTY(bool missing MEMBER missing FINAL)            // less than nothing is there
    Q_PROPERTY(bool builtIn MEMBER builtIn FINAL)
    Q_PROPERTY(bool withRider MEMBER withRider FINAL)
    Q_PROPERTY(bool archived MEMBER archived FINAL)
    Q_PROPERTY(QString group MEMBER group FINAL)             // one of AccountsController::groups
public:
    QString id, name, detail, icon, amount;
    bool owed = false, missing = false, builtIn = false, withRider = false, archived = false;
    QString group;
    const QString &key() const { return id; }
    bool operator==(const ListedAccount &) const = default;
};

class AccountsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *accounts READ accounts CONSTANT FINAL)        // all of them, in their order
    Q_PROPERTY(QVariant groups READ groups NOTIFY changed FINAL)                 // that have an account or a sum
    Q_PROPERTY(QVariantMap sums READ sums NOTIFY changed FINAL)                  // by group
    Q_PROPERTY(QVariant dues READ dues NOTIFY changed FINAL)                     // {text, value}
    Q_PROPERTY(bool hasRiders READ hasRiders NOTIFY changed FINAL)
    Q_PROPERTY(int archived READ archived NOTIFY changed FINAL)
    Q_PROPERTY(bool canAdd READ canAdd NOTIFY changed FINAL)
    Q_PROPERTY(bool seesOnline READ seesOnline NOTIFY changed FINAL)             // what guests paid online
    Q_PROPERTY(QVariantList kinds READ kinds CONSTANT FINAL)                     // that can be added: {value, text, icon}
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *accounts() { return &m_rows; }
    QStringList groups() const;
    QVariantMap sums() const;
    Q_INVOKABLE QString noteOf(const QString &group) const;
    QVariantList dues() const;
    bool hasRiders() const;
    int archived() const;
    bool canAdd() const { return can("accounts.admin"); }
    bool seesOnline() const { return restaurant() && (restaurant()->isOwner() || restaurant()->role == u"manager"); }
    QVariantList kinds() const;

protected:
    void start() override;
    void update() override;

private:
    Shown<ById<MoneyAccount>> m_accounts;
    RowList<ListedAccount> m_rows;
};
