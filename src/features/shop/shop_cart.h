#pragma once
// What the signed-in owner wants from the shop. The server keeps a copy, so that it is there on other devices, too. Until the server has
// a change, the cart is kept here: neither a bad line nor the end of the program brings back an older one, with goods that are paid.
#include "core/db/session_database.h"
#include "features/shop/shop_repository.h"
#include <QTimer>

struct ShopProduct;

std::optional<QString> openShopCheckout(Tx &tx);             // its order may have been paid, and nobody was told yet
void keepShopCheckout(Tx &tx, const std::optional<QString> &orderId);

class ShopCart : public QObject, public std::enable_shared_from_this<ShopCart> {
    Q_OBJECT
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<ShopCart> build(Providers &providers);
    // The server hears of a change once nothing more was changed for a moment.
    ShopCart(std::shared_ptr<SessionDatabase> database, std::shared_ptr<ShopRepository> shop, std::chrono::milliseconds moment = std::chrono::seconds(2));

    const ShopGoods &goods() const { return m_goods; }
    void add(const ShopProduct &product, qint64 quantity = 1);       // no more than one order may have
    void set(const QString &productId, qint64 quantity);
    void clear() { change({}); }
    void takePaid(const ShopGoods &bought);                          // their checkout is done with, and forgotten
    Task<> restore(ShopGoods saved);                                 // the server's copy, unless it was changed here

signals:
    void changed();

private:
    void change(ShopGoods goods, bool isPaid = false);
    static Task<> save(std::shared_ptr<ShopCart> self);

    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<ShopRepository> m_shop;
    ShopGoods m_goods;
    bool m_isOurs = false;                   // changed here
    bool m_isUnsaved = false, m_isSaving = false;
    QTimer m_soon;
};
