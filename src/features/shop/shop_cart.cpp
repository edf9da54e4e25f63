/*
 * Each change goes to memory and the local database at once, and to the server after a pause, or
 * immediately when goods were paid. save() repeats until the server has the current cart, and then
 * drops the local copy. m_isOurs decides whether restore() may replace the goods, m_isUnsaved
 * whether there is something to send.
 */
#include "features/shop/shop_cart.h"
#include "core/async/async.h"
#include "core/db/key_values.h"

static const QString cartKey = QStringLiteral("shop.cart"), checkoutKey = QStringLiteral("shop.checkout");     // which stays when somebody signs out

std::optional<QString> openShopCheckout(Tx &tx) { return getValue(tx, checkoutKey); }
void keepShopCheckout(Tx &tx, const std::optional<QString> &orderId) { setValue(tx, checkoutKey, orderId); }

static std::optional<ShopGoods> keptCart(Tx &tx)
{
    // Text that can't be parsed counts as no kept cart. A cart that was emptied is still a kept
    // one, and so outweighs the server's copy.
    const auto kept = parseJson(getValue(tx, cartKey).value_or(QString()).toStdString());
    return kept ? std::optional(ShopGoods::fromJson(elementsOf(&*kept))) : std::nullopt;
}

static void keepCart(Tx &tx, const std::optional<ShopGoods> &cart)
{
    setValue(tx, cartKey, cart ? std::optional(QString::fromStdString(writeJson(cart->toJson()))) : std::nullopt);
}

std::shared_ptr<ShopCart> ShopCart::build(Providers &providers)
{
    return std::make_shared<ShopCart>(providers.get<SessionDatabase>(), providers.get<ShopRepository>());
}

ShopCart::ShopCart(std::shared_ptr<SessionDatabase> database, std::shared_ptr<ShopRepository> shop, std::chrono::milliseconds moment)
    : m_database(std::move(database)), m_shop(std::move(shop))
{
    m_soon.setSingleShot(true);
    m_soon.setInterval(moment);
    // shared_from_this() needs the cart to be owned by a shared_ptr, as build() makes it.
    connect(&m_soon, &QTimer::timeout, this, [this] { launch("The shop's cart", save(shared_from_this())); });
}

// With 8 in the cart and most() at 10, adding 5 gives 10. The inner max keeps the upper bound from
// falling below the lower one, which std::clamp doesn't allow.
void ShopCart::add(const ShopProduct &product, qint64 quantity)
{
    set(product.id, std::clamp(m_goods.of(product.id) + quantity, 1LL, std::max(1LL, product.most())));
}

void ShopCart::set(const QString &productId, qint64 quantity)
{
    ShopGoods goods = m_goods;
    goods.set(productId, quantity);
    change(std::move(goods));
}

void ShopCart::takePaid(const ShopGoods &bought)
{
    // Subtracts instead of clearing: with 5 in the cart and 3 bought, 2 stay, and so do goods
    // added during the payment.
    ShopGoods left = m_goods;
    for (const ShopItem &item : bought.items)
        left.set(item.productId, left.of(item.productId) - item.quantity);
    change(std::move(left), true);
}

void ShopCart::change(ShopGoods goods, bool isPaid)
{
    m_goods = std::move(goods);
    // Set before anything waits, so that a restore() still reading the database finds the cart
    // changed and leaves it alone.
    m_isOurs = m_isUnsaved = true;
    // One transaction for both: the paid goods never leave the kept cart without the checkout
    // being forgotten with them.
    const auto keep = [cart = m_goods, isPaid](Tx &tx) {
        keepCart(tx, cart);
        if (isPaid)
            keepShopCheckout(tx, {});
    };
    launch("The shop's cart", m_database->transaction(keep));
    if (isPaid)
        launch("The shop's cart", save(shared_from_this()));         // before any other device takes what is in it for unpaid
    else
        m_soon.start();
    emit changed();
}

Task<> ShopCart::restore(ShopGoods saved)
{
    const auto self = shared_from_this();
    const auto kept = co_await m_database->transaction(&keptCart);
    // Once a kept cart or a change has set m_isOurs, later catalogues no longer replace the goods.
    // Until then each one brings the server's copy.
    if (!m_isOurs) {
        m_isOurs = m_isUnsaved = kept.has_value();
        if (const ShopGoods before = std::exchange(m_goods, kept.value_or(saved)); before != m_goods)
            emit changed();
    }
    if (m_isUnsaved)                         // the line was bad, or the program ended before
        m_soon.start();
}

// One save at a time, and then the newest: an older cart never arrives last.
Task<> ShopCart::save(std::shared_ptr<ShopCart> self)
{
    // The save that is running sees the newer goods in its loop. Nothing waits between this check
    // and setting the flag.
    if (self->m_isSaving)
        co_return;
    self->m_isSaving = true;
    // Resets the flag on every way out, exceptions included; otherwise no later save would start.
    const auto done = qScopeGuard([self] { self->m_isSaving = false; });
    while (self->m_isUnsaved) {
        self->m_database->check();           // whoever signs in next has a cart of their own
        // A copy, as m_goods may change while the server answers.
        const ShopGoods sent = self->m_goods;
        try {
            co_await self->m_shop->saveCart(sent);
        } catch (const AppException &) {     // the next change or catalogue tries again
            co_return;
        }
        // The goods changed meanwhile, so they are still unsaved and the loop sends them.
        if (sent != self->m_goods)
            continue;
        // Cleared before the kept cart is dropped: a change during that transaction sets it again,
        // and the loop goes round once more.
        self->m_isUnsaved = false;
        const auto forget = [](Tx &tx) { keepCart(tx, {}); };
        co_await self->m_database->transaction(forget);
    }
}

#include "moc_shop_cart.cpp"
