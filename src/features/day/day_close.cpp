/*
 * Saves the close of a business day and prints its Z report. saveDayClose stamps the close, merges
 * it with what an earlier close of that day had counted, stores the JSON and gives back the merged
 * close, which is the one to print. toJson and keepCount are a pair: the drawer that one writes is
 * read back by the other, so their keys have to change together.
 */
#include "features/day/day_close.h"
#include "core/db/server_clock.h"
#include "core/money/money.h"
#include "features/orders/day_closes.h"
#include "features/printing/escpos.h"
#include "features/reports/report_period.h"

namespace {

QString rupees(qint64 paise)
{
    return formatPaise(paise, QStringLiteral("Rs."));
}

void boldPair(EscPos &slip, const QString &label, const QString &value)
{
    slip.bold(true);
    slip.pair(label, value);
    slip.bold(false);
}

void sales(EscPos &slip, const SalesSummary &sales)
{
    // Discounts are held as a positive amount, so their minus is put in front here.
    const auto pairUnlessZero = [&slip](const QString &label, qint64 paise, const char *sign = "") {
        if (paise != 0)
            slip.pair(label, sign + rupees(paise));
    };
    slip.pair(QStringLiteral("Bills"), QString::number(sales.bills));
    slip.pair(QStringLiteral("Subtotal"), rupees(sales.subtotal));
    pairUnlessZero(QStringLiteral("Discounts"), sales.discounts, "-");
    pairUnlessZero(QStringLiteral("Charges"), sales.charges);
    slip.pair(QStringLiteral("GST"), rupees(sales.gst));
    pairUnlessZero(QStringLiteral("Round off"), sales.roundOff);
    boldPair(slip, QStringLiteral("NET SALES"), rupees(sales.netSales));
    if (sales.unpaidBills > 0)
        slip.pair(QStringLiteral("Unpaid (%1)").arg(sales.unpaidBills), rupees(sales.unpaidValue));
    if (sales.voidedBills > 0)
        slip.pair(QStringLiteral("Cancelled (%1)").arg(sales.voidedBills), rupees(sales.voidedValue));
}

void drawer(EscPos &slip, const DayClose &close)
{
    slip.text(QStringLiteral("CASH"));
    slip.pair(QStringLiteral("Opening"), rupees(close.opening));
    if (!close.cash)
        slip.text(QStringLiteral("Offline: bills and expenses only"));
    // The sign is written by hand so that money coming in shows a plus; the amount itself is
    // therefore printed without one. The map is sorted by its key, which puts the lines in the
    // order of CashKind.
    for (const auto &[kind, paise] : close.cash.value_or(CashDay()).byKind.asKeyValueRange())
        slip.pair(cashKindLabel(kind), (paise < 0 ? '-' : '+') + rupees(std::abs(paise)));
    boldPair(slip, QStringLiteral("Cash expected"), rupees(close.expected));
    if (!close.counted)
        return;
    slip.pair(QStringLiteral("Cash counted"), rupees(*close.counted));
    slip.pair(QStringLiteral("Difference"), rupees(*close.difference()));
    // A count kept from an earlier close is older than the time printed at the foot of the slip,
    // so it gets its own.
    if (close.isCountKept && close.at > 0)
        slip.text("Counted " + QDateTime::fromMSecsSinceEpoch(close.at).toString(u"dd/MM HH:mm"));
}

void keepCount(DayClose &close, const JsonObject &drawer, std::optional<qint64> typedOpening)
{
    const qint64 opening = wholeAt(drawer, "op").value_or(0);
    close.opening = typedOpening.value_or(opening);
    // A corrected opening shifts the expected cash by the same amount. Kept with opening 100000
    // and expected 350000, a typed 120000 gives 370000; without a typed one the expected stays as
    // it was.
    close.expected = wholeAt(drawer, "exp").value_or(0) + close.opening - opening;
    close.counted = wholeAt(drawer, "cnt");
    // The time of the earlier count replaces the new stamp, as the drawer's figures are from then.
    close.at = wholeAt(drawer, "at").value_or(0);
    close.isCountKept = true;
    // The moves worked out for the new close go, since they don't belong to the kept count.
    close.cash.reset();
    const JsonObject *moves = objectAt(drawer, "mv");
    if (!moves)
        return;
    // An empty "mv" still gives a CashDay: the account was asked and nothing had moved. No "mv" at
    // all means that it could not be asked, and the slip says so.
    close.cash.emplace();
    for (const auto &move : *moves)
        if (const auto kind = cashKindFromCode(fromJsonText(move.key())))
            close.cash->byKind[*kind] = wholeOf(move.value()).value_or(0);
}

}

JsonObject DayClose::toJson() const
{
    JsonObject json{{"n", sales.bills}, {"net", sales.netSales}, {"tax", sales.gst}, {"disc", sales.discounts}};
    putWhole(json, "tip", sales.tips);
    JsonObject &payments = json["pay"].emplace_object();
    for (const auto &[account, paise] : sales.byAccount.asKeyValueRange())
        payments[jsonText(account)] = paise;
    JsonObject drawer{{"exp", expected}};
    if (counted)
        drawer["cnt"] = *counted;
    putWhole(drawer, "op", opening);
    putWhole(drawer, "at", at);
    if (cash) {
        // Written even when there are no moves, because keepCount tells by its presence whether
        // the account had answered.
        JsonObject &moves = drawer["mv"].emplace_object();
        for (const auto &[kind, paise] : cash->byKind.asKeyValueRange())
            moves[jsonText(cashKindCode(kind))] = paise;
    }
    json["cash"] = std::move(drawer);
    putTrimmed(json, "nt", note);
    return json;
}

DayClose saveDayClose(Tx &tx, const QString &restaurantId, int day, DayClose close, std::optional<qint64> typedOpening)
{
    close.at = stampNow(tx);
    // A close with a new count replaces the earlier one whole, its note included, so the earlier
    // one is looked up only when nobody has counted.
    const auto before = close.counted ? std::nullopt : dayCloseNow(tx, restaurantId, day);
    if (before && close.note.trimmed().isEmpty())
        close.note = textAt(*before, "nt").value_or(QString());
    // If the earlier close had no count either, the new drawer figures stand.
    if (before && wholeAt(groupAt(*before, "cash"), "cnt"))
        keepCount(close, groupAt(*before, "cash"), typedOpening);
    // This comes last, so that the kept note and count are in what is stored.
    closeDay(tx, restaurantId, day, close.toJson());
    return close;
}

void zReport(EscPos &slip, const QString &restaurantName, int day, const DayClose &close, const AccountNames &nameOf, const QDateTime &printedAt)
{
    slip.title(restaurantName, {2, 2});
    slip.title(QStringLiteral("DAY CLOSE (Z REPORT)"));
    slip.title(dmyText(day));
    slip.rule();
    sales(slip, close.sales);
    slip.rule();
    slip.text(QStringLiteral("PAYMENTS"));
    for (const auto &[account, paise] : close.sales.payments())
        slip.pair(nameOf(account), rupees(paise));
    // Tips get a block of their own because they are no part of net sales.
    if (close.sales.tips > 0) {
        slip.rule();
        slip.pair(QStringLiteral("Tips (not sales)"), rupees(close.sales.tips));
        if (close.sales.cashTips > 0)
            slip.pair(QStringLiteral("  in cash"), rupees(close.sales.cashTips));
    }
    slip.rule();
    drawer(slip, close);
    if (const QString note = close.note.trimmed(); !note.isEmpty()) {
        slip.rule();
        slip.text(note);
    }
    slip.rule();
    slip.text("Printed " + printedAt.toString(u"dd/MM HH:mm"));
    slip.feed(3);
    slip.cut();
}
