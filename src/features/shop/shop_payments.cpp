#include "features/shop/shop_payments.h"
#include <QScopeGuard>

std::shared_ptr<ShopPayments> ShopPayments::build(Providers &providers)
{
    return std::make_shared<ShopPayments>(providers.get<SessionDatabase>(), providers.get<ShopRepository>());
}

Task<ShopPayments::Start> ShopPayments::begin(ShopPurchase purchase)
{
    const auto self = shared_from_this();
    if (m_isBeginning)                       // two at once could each remember the other's order
        throw ValidationException(QStringLiteral("Your payment is being opened. Please wait a moment."));
    m_isBeginning = true;
    const auto done = qScopeGuard([self] { self->m_isBeginning = false; });

    if (const auto paid = co_await latePayment())
        co_return Start{.paid = paid};
    const ShopCheckout checkout = co_await m_shop->checkout(purchase);
    if (const auto paid = co_await latePayment())    // from here on the earlier page takes no money; what it took until now counts
        co_return Start{.paid = paid};
    const auto remember = [id = checkout.id](Tx &tx) { keepShopCheckout(tx, id); };
    co_await m_database->transaction(remember);
    co_return Start{.checkout = checkout};
}

Task<std::optional<ShopOrder>> ShopPayments::latePayment()
{
    const auto self = shared_from_this();
    const std::optional<QString> earlier = co_await m_database->transaction(&openShopCheckout);
    if (!earlier)
        co_return std::nullopt;
    try {
        const ShopConfirmation known = co_await m_shop->confirm(*earlier);
        co_return known.paid ? std::optional(known.order) : std::nullopt;
    } catch (const ApiException &refusal) {
        if (refusal.status != 404)
            throw;
        co_return std::nullopt;              // the server has given it up, or it is somebody else's who used this device
    }
}
