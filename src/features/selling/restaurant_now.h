#pragma once
// What a bill needs to know of its restaurant while it is open: the records and settings as they are stored now.
#include "core/providers.h"
#include "features/billing/billing_settings.h"
#include "features/data/customer.h"
#include "features/data/inventory_item.h"
#include "features/data/money_models.h"
#include "features/loyalty/loyalty_board.h"
#include "features/menu/menu_models.h"
#include "features/offers/offer_models.h"
#include "features/tables/floor.h"
#include "features/tables/run_order.h"

class SessionController;

class RestaurantNow : public QObject {
    Q_OBJECT
public:
    RestaurantNow(Providers &providers, Restaurant restaurant, QObject *parent);

    const Restaurant &restaurant() const { return m_restaurant; }
    const BillingSettings &billing() const { return m_billing; }
    const OfferBook &offers() const { return m_offers; }
    QString symbol() const;                  // of the currency
    QString money(qint64 paise) const;
    Actor actor() const;                     // who is signed in

    bool knowsWhoPaysHow() const { return m_accounts->isReady() && m_customers->isReady(); }   // a moment after the program's start

    // Empty until they have been read.
    const Menu &menu() const;
    ById<InventoryItem> stock() const { return m_stock->valueOr({}); }
    ById<MoneyAccount> accounts() const { return m_accounts->valueOr({}); }
    std::optional<RunOrder> orderOn(const QString &tableId) const;
    QString tableName(const QString &tableId) const;
    std::optional<Customer> customer(const QString &id) const;
    CustomerLoyalty loyalty(const QString &customerId) const;   // nothing where points are off

signals:
    void changed();
    void customersCame();                    // for the first time

private:
    void readRestaurant();

    Restaurant m_restaurant;
    BillingSettings m_billing;
    OfferBook m_offers;
    std::shared_ptr<SessionController> m_session;
    std::shared_ptr<Live<std::optional<Restaurant>>> m_stored;
    std::shared_ptr<Live<Menu>> m_menu;
    std::shared_ptr<Live<ById<Customer>>> m_customers;
    std::shared_ptr<Live<ById<MoneyAccount>>> m_accounts;
    std::shared_ptr<Live<ById<InventoryItem>>> m_stock;
    std::shared_ptr<Live<TableStates>> m_tables;
    std::shared_ptr<Live<Floor>> m_floor;
    std::shared_ptr<Live<LoyaltyBoard>> m_loyalty;   // none where points are off
};
