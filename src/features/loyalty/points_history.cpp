/*
 * Loads a page of a customer's points entries from the server and words them for display.
 * loadPoints parses the reply with PointsEntry::fromJson, then looks up bill numbers in the local
 * database, and title and detail later build their text from the finished entry. To page back, the
 * caller passes the last entry that it has.
 */
#include "features/loyalty/points_history.h"
#include "core/business_day.h"
#include "core/db/session_database.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "features/orders/bill_documents.h"
#include <QLocale>

// A code that isn't listed, or none at all, counts as an adjustment.
static PointsKind kindOf(const QString &code)
{
    return code == u"earn" ? PointsKind::Earned : code == u"redeem" ? PointsKind::Redeemed : code == u"cancel" ? PointsKind::BillChanged : PointsKind::Adjusted;
}

std::optional<PointsEntry> PointsEntry::fromJson(const JsonObject &json)
{
    // The name is the second element; a shorter array leaves it empty.
    const JsonArray *by = arrayAt(json, "by");
    return PointsEntry{.id = textAt(json, "id").value_or(QString()),
                       .kind = kindOf(textAt(json, "t").value_or(QString())),
                       .points = wholeAt(json, "p").value_or(0),
                       .at = wholeAt(json, "at").value_or(0),
                       .billId = textAt(json, "ref"),
                       .note = textAt(json, "nt").value_or(QString()),
                       .by = by && by->size() > 1 ? textOf((*by)[1]).value_or(QString()) : QString()};
}

QString PointsEntry::title() const
{
    const bool isEdit = note == u"Bill edited";
    // Indexed by the enum's value, so the texts must stay in the order of PointsKind.
    const QString title = std::array{"Points earned", "Points redeemed", "Points adjusted", isEdit ? "Bill edited" : "Bill cancelled"}[size_t(kind)];
    return billNumber.isEmpty() ? title : title + " · " + billNumber;
}

QString PointsEntry::detail(QDate today) const
{
    const QDateTime moment = QDateTime::fromMSecsSinceEpoch(at);
    QStringList parts{dayLabel(moment.date(), today) + ", " + QLocale::c().toString(moment, QStringLiteral("h:mm ap"))};
    // Only adjustments show their note here; title already reads it for changed bills.
    if (kind == PointsKind::Adjusted && !note.isEmpty())
        parts << note;
    if (!by.isEmpty())
        parts << "by " + by;
    return parts.join(QStringLiteral(" · "));
}

QString signedPoints(qint64 points)
{
    // The sign is written here, so the number itself goes in without one.
    return (points > 0 ? "+" : points < 0 ? "−" : "") + QString::number(std::abs(points));
}

Task<PointsPage> loadPoints(Providers &providers, QString restaurantId, QString customerId, std::optional<PointsEntry> last)
{
    const auto api = providers.get<ApiClient>();
    const auto database = providers.get<SessionDatabase>();
    // One millisecond is added so that other entries with the same time aren't skipped. The last
    // entry can therefore come again, and the caller has to expect it.
    const QString older = last ? "?before=" + QString::number(last->at + 1) : QString();
    const JsonObject reply = co_await api->get(restaurantPath(restaurantId, "/customers/" + pathPart(customerId) + "/loyalty" + older));
    PointsPage page{.totals = CustomerLoyalty::fromJson(groupAt(reply, "loy"))};
    for (const Json &json : elementsOf(memberOf(reply, "txns")))
        if (const auto entry = json.is_object() ? PointsEntry::fromJson(json.get_object()) : std::nullopt)
            page.entries << *entry;
    // Works on its own copy of the entries and hands it back. An entry whose bill isn't stored
    // here keeps an empty number, which title leaves out.
    const auto withNumbers = [restaurantId, entries = page.entries](Tx &tx) mutable {
        for (PointsEntry &entry : entries)
            if (const auto bill = entry.billId ? storedBill(tx, restaurantId, *entry.billId) : std::nullopt)
                entry.billNumber = bill->number;
        return entries;
    };
    page.entries = co_await database->transaction(withNumbers);
    co_return page;
}
