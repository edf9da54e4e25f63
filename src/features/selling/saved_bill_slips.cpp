/*
 * Makes kitchen slips from a saved bill and tells whether its dishes may still be cooking.
 * kotSlipsOf and markedForKitchen number lines without a KOT by the same rule, so both speak of
 * the same ticket.
 */
#include "features/selling/saved_bill_slips.h"
#include <map>

static constexpr qint64 cookedWithin = 3 * 60 * 60;   // seconds

static qint64 numberOfUnmarked(const Bill &bill)
{
    // The first KOT if there is one, else the token, else the number in the series.
    return bill.kotNos.isEmpty() ? bill.token.value_or(bill.seriesNo) : bill.kotNos.first();
}

QList<KotSlip> kotSlipsOf(const Bill &bill, bool isCancelled)
{
    // The map sorts by number: lines with 12, 0 and 9 on a bill whose first KOT is 9 give slip 9
    // with two lines, then 12.
    std::map<qint64, QList<BillLine>> kots;
    for (const BillLine &line : bill.lines)
        kots[line.kotNo == 0 ? numberOfUnmarked(bill) : line.kotNo] << line;
    const std::optional<Actor> by = bill.servedBy ? bill.servedBy : bill.billedBy;
    QList<KotSlip> slips;
    for (const auto &[no, lines] : kots)
        slips << KotSlip{.no = no,
                         .at = bill.createdAt,
                         .type = bill.type,
                         .lines = lines,
                         .by = by ? std::optional(by->name) : std::nullopt,
                         .customer = bill.customer ? std::optional(bill.customer->name) : std::nullopt,
                         .table = bill.tableLabel,
                         .token = bill.token,
                         .orderNote = bill.note,
                         .cancelled = isCancelled};
    return slips;
}

bool kitchenMayCook(const Bill &bill, qint64 now)
{
    // A paid bill counts for just under three hours, an unpaid one however old it is.
    return !bill.kotNos.isEmpty() && (now - bill.createdAt < cookedWithin || bill.status == BillStatus::Unpaid);
}

Bill markedForKitchen(Bill bill, qint64 now)
{
    if (kitchenMayCook(bill, now))
        for (BillLine &line : bill.lines)
            line.kotNo = line.kotNo == 0 ? numberOfUnmarked(bill) : line.kotNo;
    return bill;
}

QString cancelSlipMessage(const Bill &bill)
{
    return "Print a CANCELLED slip for KOT " + kotNosText(bill.kotNos) + " so the kitchen stops making what is not ready yet.";
}
