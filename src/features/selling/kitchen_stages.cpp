/*
 * Builds a live board of how far the kitchen is: the provider hands kitchenStages to liveBoard,
 * which reads the statuses of the last two days and then those of held carts.
 */
#include "features/selling/kitchen_stages.h"
#include "features/selling/held_carts.h"

static Board kitchenStages(Tx &tx, const QString &restaurantId)
{
    constexpr qint64 twoDays = 2 * 86'400'000LL;             // no bill's ticket shows for that long
    Board stages = boardFrom(tx, restaurantId, DocKind::kitchenStatus, tx.clock().milliseconds() - twoDays);
    // Carts without kitchen items or already on the board need no lookup.
    for (const HeldCart &held : heldCarts(tx, {restaurantId}))
        if (const auto id = jsonText(held.id); !held.kitchen.isEmpty() && !stages.contains(id))
            if (JsonObject own = boardDocNow(tx, restaurantId, DocKind::kitchenStatus, held.id); !own.empty())
                stages[id] = std::move(own);
    return stages;
}

std::shared_ptr<Live<Board>> kitchenStagesProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::kitchenStatus, kitchenStages);
}
