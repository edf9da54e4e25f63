/*
 * Tells the difference between two states of a bill as short coded lists, and reads such lists
 * back to learn how money moved. `billChanges` writes them, `keptEdits` limits how many stay with
 * the bill, and `paymentChange` finds the payment and tip entries by code and place. The layout of
 * an entry is therefore a stored format: a change to it in the writer must be matched in the
 * reader, and old bills still hold the old one.
 */
#include "features/billing/bill_edits.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/billing/bill_content.h"
#include <algorithm>
#include <string_view>

namespace {

// Each field that differs gives its own entry, so one line can give four. They carry the new name;
// a change of the name alone gives none.
void compareLines(const BillLine &before, const BillLine &after, QList<JsonArray> &changes)
{
    const auto name = jsonText(after.name);
    if (before.qty != after.qty)
        changes << JsonArray{"q", name, wholeOrReal(before.qty), wholeOrReal(after.qty)};
    if (before.price != after.price)
        changes << JsonArray{"r", name, before.price, after.price};
    if (before.variant != after.variant)
        changes << JsonArray{"v", name, jsonOrNull(before.variant), jsonOrNull(after.variant)};
    if (before.note != after.note)
        changes << JsonArray{"in", name, jsonOrNull(before.note), jsonOrNull(after.note)};
}

void compareLines(const QList<BillLine> &before, const QList<BillLine> &after, QList<JsonArray> &changes)
{
    const auto whole = [](const char *code, const BillLine &line) {
        return JsonArray{code, jsonText(line.name), wholeOrReal(line.qty), line.amount()};
    };
    for (const BillLine &line : after) {
        // Lines are matched by id and not by place, so a new order is no change, while a line
        // taken off and added again under another id is told as both "+" and "-".
        const auto old = std::ranges::find(before, line.id, &BillLine::id);
        if (old == before.end())
            changes << whole("+", line);
        else
            compareLines(*old, line, changes);
    }
    for (const BillLine &line : before) {
        if (std::ranges::find(after, line.id, &BillLine::id) == after.end())
            changes << whole("-", line);
    }
}

// Those in the one list that the other lacks. A changed limit or rule is no change to the guest.
void adjustsOnlyIn(const QList<BillAdjust> &adjusts, const QList<BillAdjust> &others, const char *code, QList<JsonArray> &changes)
{
    const auto key = [](const BillAdjust &adjust) { return std::tuple(adjust.source, adjust.percent, adjust.value, adjust.name); };
    for (auto adjust = adjusts.begin(); adjust != adjusts.end(); ++adjust) {
        // Looks for the first adjust with the same key; if that isn't this one, it has been dealt
        // with. Two alike on one side and one on the other give no entry here, though a changed
        // total still shows as "tt".
        const bool isRepeated = std::ranges::find(adjusts.begin(), adjust, key(*adjust), key) != adjust;
        if (isRepeated || std::ranges::find(others, key(*adjust), key) != others.end())
            continue;
        const QString label = adjust->percent ? adjust->name + " (" + numberText(adjust->value) + "%)" : adjust->name;
        changes << JsonArray{code, jsonText(label)};
        // Compared as a `string_view`, because two `const char *` would compare addresses. The
        // whole charge goes along as a third element, so that it can be put back.
        if (code == std::string_view("a-") && adjust->source == AdjustSource::Charge && adjust->id)    // a delivery may want it back
            changes.last().push_back(adjust->toJson());
    }
}

Json noteOf(const Bill &bill)
{
    // A missing note and one of blanks both become null, so going from one to the other is no
    // change.
    const QString note = bill.note.value_or(QString()).trimmed();
    return note.isEmpty() ? Json() : Json(jsonText(note));
}

Json receiversOf(const std::optional<BillTip> &tip)
{
    if (!tip)
        return {};
    QStringList names;
    // Names without amounts: moving part of a tip between the same people, with the same sum, is
    // no change.
    for (const BillTip::Share &share : tip->split)
        names << share.name;
    return jsonText(tip->pooled() ? QStringLiteral("Pool") : names.join(QStringLiteral(", ")));
}

void compareCustomers(const std::optional<BillCustomer> &before, const std::optional<BillCustomer> &after, QList<JsonArray> &changes)
{
    const auto who = [](const std::optional<BillCustomer> &customer) {
        // Only id and name are compared, so other details of the customer don't show up as an
        // edit.
        return customer ? std::optional(std::pair(customer->id, customer->name)) : std::nullopt;
    };
    const auto name = [](const std::optional<BillCustomer> &customer) { return customer ? Json(jsonText(customer->name)) : Json(); };
    if (who(before) != who(after))
        changes << JsonArray{"cu", name(before), name(after)};
}

size_t lengthOf(const QList<BillEdit> &edits)
{
    // Counts UTF-16 units of the written JSON, not bytes: a rupee sign is one here and three in
    // UTF-8.
    return size_t(QString::fromStdString(writeJson(jsonList(edits), WholeNumbers::AsIntegers)).size());
}

}

QList<JsonArray> billChanges(const Bill &before, const Bill &after)
{
    QList<JsonArray> changes;
    if (before.type != after.type)
        changes << JsonArray{"t", jsonText(orderTypeCode(before.type)), jsonText(orderTypeCode(after.type))};
    compareLines(before.lines, after.lines, changes);
    adjustsOnlyIn(after.adjusts, before.adjusts, "a+", changes);
    adjustsOnlyIn(before.adjusts, after.adjusts, "a-", changes);
    compareCustomers(before.customer, after.customer, changes);
    if (noteOf(before) != noteOf(after))
        changes << JsonArray{"nt", noteOf(before), noteOf(after)};
    if (before.payments != after.payments)
        changes << JsonArray{"p", jsonList(before.payments), jsonList(after.payments)};
    if (before.total != after.total)
        changes << JsonArray{"tt", before.total, after.total};
    const auto tipAmount = [](const Bill &bill) { return bill.tip ? bill.tip->amount : 0; };
    if (tipAmount(before) != tipAmount(after) || receiversOf(before.tip) != receiversOf(after.tip))
        changes << JsonArray{"tp", tipAmount(before), tipAmount(after), receiversOf(before.tip), receiversOf(after.tip)};
    return changes;
}

Rounding roundingOf(const Bill &bill, Rounding now)
{
    // `now` stands first, so the present setting wins where several give the total. If Nearest and
    // Down both do and `now` is neither, it is Nearest, by the order of the list. When none fits,
    // `now` is used.
    const Rounding candidates[] = {now, Rounding::Off, Rounding::Nearest, Rounding::Up, Rounding::Down};
    const auto givesTotal = [&bill](Rounding rounding) { return computeTotals(bill.lines, bill.adjusts, rounding).total == bill.total; };
    const auto found = std::ranges::find_if(candidates, givesTotal);
    return found == std::end(candidates) ? now : *found;
}

qint64 PaymentChange::cash() const
{
    const QString cash = QStringLiteral("cash");
    return amountOn(cash, after) - amountOn(cash, before);
}

std::optional<PaymentChange> paymentChange(const BillEdit &edit)
{
    const auto changeOf = [&edit](QStringView what) {
        // The length is checked first, so that places 1 and 2 can be read below without another
        // check.
        const auto found = std::ranges::find_if(edit.changes, [what](const JsonArray &change) { return change.size() > 2 && anyText(&change[0]) == what; });
        return found == edit.changes.end() ? nullptr : &*found;
    };
    const JsonArray *paid = changeOf(u"p"), *tip = changeOf(u"tp");
    if (!paid)
        return std::nullopt;
    const auto payments = [paid](size_t place) { return readEach(elementsOf(&(*paid)[place]), Payment::fromJson); };
    PaymentChange change{.before = payments(1), .after = payments(2)};
    const auto owed = [](const Payments &payments) { return amountOn(QStringLiteral("credit"), payments); };      // who owes less has paid now
    // All three must hold. UPI 500 turned into cash 500 is a correction. Credit 500 turned into
    // cash 500 is not: the sums agree, but what is owed falls from 500 to 0, so somebody has paid.
    // A changed tip amount also means that money moved.
    change.isCorrection = sumOf(change.before) == sumOf(change.after) && owed(change.before) <= owed(change.after) && (!tip || (*tip)[1] == (*tip)[2]);
    return change;
}

qint64 cashBeside(const Bill &bill)
{
    const auto inCash = [](const Payments &payments) { return amountOn(QStringLiteral("cash"), payments); };
    std::optional<qint64> cash;
    for (const BillEdit &edit : bill.edits)
        if (const auto change = paymentChange(edit))
            cash = cash.value_or(inCash(change->before)) + change->cash();
    return cash ? *cash - inCash(bill.payments) : 0;
}

QString idOfMoves(const QString &billId, const BillEdit &edit)
{
    // The id comes from the bill and the full content of the edit, so the same edit gives the same
    // id each time, and one shortened by `keptEdits` gives another.
    return idOf("edit:" + billId + ':' + QString::fromStdString(writeJson(edit.toJson(), WholeNumbers::AsIntegers)));
}

QList<BillEdit> keptEdits(QList<BillEdit> edits)
{
    constexpr size_t longest = 12'288;
    // Newest edits stand at the end, so the last 20 stay. `std::min` keeps `last` and `first`
    // within shorter lists.
    edits = edits.last(std::min<qsizetype>(edits.size(), 20));
    for (BillEdit &edit : edits)
        edit.changes = edit.changes.first(std::min<qsizetype>(edit.changes.size(), 100));
    // Whole edits go first, the oldest before the others, until the text fits or one is left.
    while (edits.size() > 1 && lengthOf(edits) > longest)
        edits.removeFirst();
    // The last edit is halved, say from 100 changes to 50 and then 25, and keeps its front;
    // payments, total and tip stand at the back. One change stays even if it is too long by
    // itself.
    while (edits.size() == 1 && edits[0].changes.size() > 1 && lengthOf(edits) > longest)
        edits[0].changes.resize(edits[0].changes.size() / 2);
    return edits;
}
