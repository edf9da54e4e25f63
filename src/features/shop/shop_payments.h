#pragma once
// Turns the cart into one paid order. The server alone knows whether it is paid; money may also arrive long after its page was left. So
// the order of a checkout is remembered, over a restart, too, until somebody reads that it is paid (ShopCart::takePaid), and asked for
// before there is another one.
#include "features/shop/shop_cart.h"

class ShopPayments : public std::enable_shared_from_this<ShopPayments> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<ShopPayments> build(Providers &providers);
    ShopPayments(std::shared_ptr<SessionDatabase> database, std::shared_ptr<ShopRepository> shop) : m_database(std::move(database)), m_shop(std::move(shop)) {}

    struct Start {
        ShopCheckout checkout = {};          // to be paid on its page
        std::optional<ShopOrder> paid = {};  // or nothing is: this one has its money already
    };
    Task<Start> begin(ShopPurchase purchase);
    Task<std::optional<ShopOrder>> latePayment();    // the remembered order, if its money is there by now

private:
    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<ShopRepository> m_shop;
    bool m_isBeginning = false;
};
