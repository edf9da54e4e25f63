/*
 * Keeps the slips of a restaurant as one text under one key, joined by newlines, so a slip must
 * not hold a newline itself. Reading and writing happen in the same transaction, so that slips
 * kept meanwhile aren't lost.
 */
#include "features/printing/unprinted_slips.h"
#include "core/db/key_values.h"
#include "core/providers.h"

static QString keyFor(const QString &restaurantId)
{
    return "printers.unprinted." + restaurantId;
}

static QStringList unprinted(Tx &tx, const QString &restaurantId)
{
    return getValue(tx, keyFor(restaurantId)).value_or(QString()).split('\n', Qt::SkipEmptyParts);
}

std::shared_ptr<UnprintedSlips> UnprintedSlips::build(Providers &providers)
{
    return std::make_shared<UnprintedSlips>(providers.get<AppDatabase>());
}

Task<> UnprintedSlips::keep(QString restaurantId, QString slip)
{
    const auto add = [restaurantId, slip](Tx &tx) { setValue(tx, keyFor(restaurantId), (unprinted(tx, restaurantId) << slip).join('\n')); };
    co_await m_database->transaction(add);
}

Task<> UnprintedSlips::drop(QString restaurantId, QString slip)
{
    const auto remove = [restaurantId, slip](Tx &tx) {
        QStringList slips = unprinted(tx, restaurantId);
        // Takes off one of several equal slips: "KOT #14" kept twice is still there once. When the
        // last one goes, the value is set to nullopt and not to an empty text.
        if (slips.removeOne(slip))
            setValue(tx, keyFor(restaurantId), slips.isEmpty() ? std::nullopt : std::optional(slips.join('\n')));
    };
    co_await m_database->transaction(remove);
}

Task<QStringList> UnprintedSlips::take(QString restaurantId)
{
    const auto empty = [restaurantId](Tx &tx) {
        const QStringList slips = unprinted(tx, restaurantId);
        if (!slips.isEmpty())
            setValue(tx, keyFor(restaurantId), std::nullopt);
        return slips;
    };
    co_return co_await m_database->transaction(empty);
}
