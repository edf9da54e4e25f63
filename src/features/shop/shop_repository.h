#pragma once
// The shop's calls to the cloud account.
#include "core/network/api_client.h"
#include "features/shop/shop_catalogue.h"
#include "features/shop/shop_orders.h"

struct ShopVisit {
    std::optional<ShopComeback> comeback = {};
    bool fresh = false;                      // given for this visit
};

// What is bought, and what the person has agreed to.
struct ShopPurchase {
    ShopGoods goods;
    qint64 expectTotal = 0;
    std::optional<QString> gstin = {}, legalName = {};               // for an invoice with GST
    ShipTo ship;
};

struct ShopConfirmation {
    bool paid = false;
    ShopOrder order;
};

struct ShopAddress {
    std::optional<ShipTo> ship = {};
    std::optional<QString> gstin = {}, legalName = {};
};

// Each throws what the client throws, and JsonProblem for a reply that can't be read.
class ShopRepository {
public:
    explicit ShopRepository(std::shared_ptr<ApiClient> api) : m_api(std::move(api)) {}
    static std::shared_ptr<ShopRepository> build(Providers &providers);

    Task<ShopCatalogue> catalogue();
    Task<ShopVisit> view(QString productId);
    Task<ShopQuote> quote(ShopGoods cart);
    Task<> saveCart(ShopGoods cart);
    Task<ShopCheckout> checkout(ShopPurchase purchase);              // refused with "cart-changed" when it comes to another total
    Task<ShopConfirmation> confirm(QString orderId);
    Task<QList<ShopOrder>> orders();
    Task<ShopOrder> order(QString id);
    Task<ShopAddress> lastAddress();

private:
    std::shared_ptr<ApiClient> m_api;
};
