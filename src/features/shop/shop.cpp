/*
 * Fetches the catalogue through one shared piece of work, so that screens asking together don't
 * each start their own. load() emits nothing; refresh() signals around it.
 */
#include "features/shop/shop.h"
#include "core/async/async.h"

std::shared_ptr<Shop> Shop::build(Providers &providers)
{
    return std::make_shared<Shop>(providers.get<ShopRepository>(), providers.get<ShopCart>());
}

void Shop::open()
{
    if (!m_catalogue && !isLoading())
        launch("The shop", refresh());
}

Task<> Shop::refresh()
{
    // Keeps the shop alive while the coroutine waits.
    const auto self = shared_from_this();
    auto loading = m_load.joinNext(&Shop::load, self);
    emit changed();
    co_await loading;
    emit changed();
}

Task<> Shop::ready()
{
    const auto self = shared_from_this();
    if (!m_catalogue)
        co_await m_load.join(&Shop::load, self);
}

Task<> Shop::load(std::shared_ptr<Shop> self)
{
    try {
        ShopCatalogue catalogue = co_await self->m_shop->catalogue();
        // The cart comes first: ready() takes a present catalogue as proof that the cart was
        // restored, too.
        co_await self->m_cart->restore(catalogue.cart);
        self->m_catalogue = std::move(catalogue);
    } catch (const AppException &) {         // the last one stays
    } catch (const JsonProblem &problem) {
        qWarning("The shop's catalogue: %s", problem.what());
    }
}

#include "moc_shop.cpp"
