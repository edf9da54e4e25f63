#pragma once
// The shop's catalogue as the server told it last. All screens share it, and go on showing it while it is fetched again.
#include "core/async/shared_work.h"
#include "features/shop/shop_cart.h"

class Shop : public QObject, public std::enable_shared_from_this<Shop> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<Shop> build(Providers &providers);
    Shop(std::shared_ptr<ShopRepository> shop, std::shared_ptr<ShopCart> cart) : m_shop(std::move(shop)), m_cart(std::move(cart)) {}

    const std::optional<ShopCatalogue> &catalogue() const { return m_catalogue; }
    bool isLoading() const { return m_load.isRunning(); }
    void open();                             // a screen shows it: fetched unless it is there
    Task<> refresh();                        // ends when a newer one is there, or couldn't be had
    Task<> ready();                          // … when any is, and with it the cart

signals:
    void changed();

private:
    static Task<> load(std::shared_ptr<Shop> self);

    std::shared_ptr<ShopRepository> m_shop;
    std::shared_ptr<ShopCart> m_cart;
    std::optional<ShopCatalogue> m_catalogue;
    SharedWork<> m_load;
};
