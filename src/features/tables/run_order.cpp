/*
 * Works out what a running order still owes and whether its printed bill can be paid as it is.
 * Most answers start from unbilledLines(), which takes the part bills off the KOTs and is computed
 * again at each call, so nothing has to be kept up to date. What came after the printed bill is
 * found through the KOT numbers it covered, or by time if those weren't recorded. The amounts and
 * canSettle() build on these two.
 */
#include "features/tables/run_order.h"
#include "core/enum_names.h"
#include "core/money/money.h"
#include <algorithm>
#include <cmath>

namespace {

constexpr EnumNames<LineStatus, 4> statusLabels{{"New", "Cooking", "Ready", "Served"}};

QList<Kot> kotsFrom(const QList<Kot> &kots, qint64 time)
{
    QList<Kot> later;
    std::ranges::copy_if(kots, std::back_inserter(later), [time](const Kot &kot) { return kot.at >= time; });
    return later;
}

}

int lineStatusCode(LineStatus status)
{
    // The place in the list is the value of LineStatus, so a new status needs its code here. The
    // codes don't rise with the stages: Cooking is 3 and Ready is 1.
    constexpr std::array codes{0, 3, 1, 2};   // older than the stage "Cooking"
    return codes[size_t(status)];
}

QString lineStatusLabel(LineStatus status)
{
    return statusLabels[status];
}

QList<BillLine> RunOrder::unbilledLines() const
{
    // Several part bills can each take some of one line: of 3, after 1 and 0.5, there remain 1.5.
    QHash<QString, double> billed;
    for (const PartBill &part : parts) {
        for (const auto &[lineId, qty] : part.qty.asKeyValueRange())
            billed[lineId] += qty;
    }
    QList<BillLine> unbilled;
    for (const Kot &kot : kots) {
        for (BillLine line : kot.lines) {
            line.qty -= billed.value(line.id);
            // Quantities are doubles, and subtracting can leave a tiny remainder that must not
            // count as an item to bill.
            if (line.qty <= sameQuantity)
                continue;
            line.qty = round3(line.qty);
            // stillDue() tells by this number which lines came from a KOT on the printed bill.
            line.kotNo = kot.no;
            unbilled.append(std::move(line));
        }
    }
    return unbilled;
}

bool RunOrder::hasUnbilled(const QList<BillLine> &lines) const
{
    return linesBeyond(lines, unbilledLines()).isEmpty();
}

QList<qint64> RunOrder::kotNos() const
{
    QList<qint64> numbers;
    for (const Kot &kot : kots)
        numbers << kot.no;
    std::ranges::sort(numbers);
    return numbers;
}

QList<Kot> RunOrder::kotsSincePrint() const
{
    if (!printed)
        return {};
    // By time, a KOT of the very second of the print counts as later.
    return billedKots ? kotsNotBilled(kots, *billedKots) : kotsFrom(kots, printed->at);
}

bool RunOrder::kotsAfterPrint() const
{
    return !kotsSincePrint().isEmpty();
}

QList<BillLine> RunOrder::stillDue(QList<BillLine> printedLines) const
{
    QHash<QString, double> left;
    for (const BillLine &line : unbilledLines())
        left[line.id] = line.qty;
    const QList<qint64> kotNos = billedKots.value_or(QList<qint64>());   // what was added to the bill by hand has none of them
    // If 3 were printed and 1 is left, 1 is still due; a line that is no longer among the unbilled
    // ones gets 0 and is removed below. Without a record of the KOTs no line is reduced.
    for (BillLine &line : printedLines)
        line.qty = kotNos.contains(line.kotNo) ? std::min(line.qty, left.value(line.id)) : line.qty;
    printedLines.removeIf([](const BillLine &line) { return line.qty <= sameQuantity; });
    return printedLines;
}

bool RunOrder::hasOtherCustomer() const
{
    // A bill printed without a customer has an empty id and differs from an order that was given
    // one since. If the bill's customer isn't known here, nothing counts as different.
    return printed && printed->customerId && *printed->customerId != customer.value_or(BillCustomer()).id;
}

bool RunOrder::canSettle() const
{
    // isBilled() must come first, as it makes sure that there is a printed bill to look into.
    return isBilled() && !printed->isPaidInPart && !kotsAfterPrint() && !hasOtherCustomer();
}

qint64 RunOrder::currentTotal(Rounding rounding) const
{
    // Without a bill that covers its share in full, everything unbilled is due.
    if (!printed || printed->isCancelled() || printed->isPaidInPart)
        return expectedTotal(rounding);
    QSet<QString> lineIds;
    for (const Kot &kot : kotsSincePrint()) {
        for (const BillLine &line : kot.lines)
            lineIds.insert(line.id);
    }
    QList<BillLine> later = unbilledLines();
    later.removeIf([&](const BillLine &line) { return !lineIds.contains(line.id); });
    // The printed total stands as it is, and only lines of later KOTs are added: 500 printed and
    // 120 later make 620, or just 120 once the bill is paid.
    return (printed->isPaid() ? 0 : printed->total) + computeTotals(later, {}, rounding).total;
}

qint64 RunOrder::expectedTotal(Rounding rounding) const
{
    return computeTotals(unbilledLines(), {}, rounding).total;
}

qint64 RunOrder::unbilledAmount() const
{
    qint64 amount = 0;
    for (const BillLine &line : unbilledLines())
        amount += line.amount();
    return amount;
}

qint64 RunOrder::itemCount() const
{
    qint64 count = 0;
    // A whole quantity counts as that many items and a broken one as a single item: 3 and 0.35
    // make 4.
    for (const BillLine &line : unbilledLines())
        count += line.qty == std::trunc(line.qty) ? qint64(line.qty) : 1;
    return count;
}

std::optional<QString> joinedNotes(const std::optional<QString> &ofKot, const std::optional<QString> &ofOrder)
{
    return ofKot && ofOrder ? *ofKot + QStringLiteral(" · ") + *ofOrder : ofKot ? ofKot : ofOrder;
}

std::vector<bool> coveredKots(const QList<Kot> &kots, const QList<qint64> &numbers)
{
    // A count and not a set, because a number listed twice covers two KOTs.
    QHash<qint64, int> covers;
    for (const qint64 number : numbers)
        ++covers[number];
    std::vector<std::pair<qint64, qsizetype>> byTime;   // time and place
    for (qsizetype place = 0; place < kots.size(); ++place)
        byTime.emplace_back(kots[place].at, place);
    // Sorted by time, and by place where times are equal, so that the oldest KOT of a number comes
    // first.
    std::ranges::sort(byTime);
    std::vector<bool> isCovered(size_t(kots.size()));
    // Each KOT uses up one count of its number. With 4 listed once and two KOTs numbered 4, the
    // older finds 1 and is covered, the younger finds 0 and is not. The results go back to the
    // places the KOTs have in the list.
    for (const auto &[time, place] : byTime)
        isCovered[size_t(place)] = covers[kots[place].no]-- > 0;
    return isCovered;
}

QList<Kot> kotsNotBilled(const QList<Kot> &kots, const QList<qint64> &numbers)
{
    const std::vector<bool> isCovered = coveredKots(kots, numbers);
    QList<Kot> uncovered;
    for (qsizetype place = 0; place < kots.size(); ++place) {
        if (!isCovered[size_t(place)])
            uncovered.append(kots[place]);
    }
    return uncovered;
}
