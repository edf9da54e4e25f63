/*
 * Reads the switches and the review link from the settings' "qr" and builds the change that asks
 * for a new table key.
 */
#include "features/website/site_settings.h"
#include "features/account/account.h"
#include "features/tables/floor.h"

bool qrOn(const Restaurant &restaurant, std::string_view key)
{
    return flagAt(groupAt(restaurant.settings, "qr"), key);
}

std::optional<QString> googleReviewLink(const Restaurant &restaurant)
{
    return textAt(groupAt(restaurant.settings, "qr"), "gr");
}

QString googleReviewLinkProblem(const QString &text)
{
    return text.isEmpty() || text.startsWith(QLatin1String("https://")) ? QString() : QStringLiteral("The link starts with https://");
}

JsonObject newQrKeyPatch(const DiningTable &table)
{
    JsonObject entry = table.toJson();
    // The patch carries the table's whole entry, less its present key; "nq" asks for another.
    // stable_erase keeps the other members in order.
    entry.stable_erase("q");
    entry["nq"] = 1;
    return {{"t." + table.id.toStdString(), std::move(entry)}};
}
