/*
 * Keeps day openings and shifts as documents on the restaurant's boards, and works out from them,
 * the paid bills and the expenses how much cash a till's drawer should hold. Reading goes through
 * recordsOf over boardNow. Writing queues a "put" with the whole document, so callers change a
 * copy and store it entire. tillState finds the day's opening, this till's open shift and the last
 * known drawer amount, and drawerNow hands these to shiftFigures as if they were a shift. Shifts
 * and expenses have times in milliseconds, bills and their edits in seconds, hence the divisions
 * by 1000.
 */
#include "features/day/shifts.h"
#include "core/business_day.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "features/billing/bill_content.h"
#include "features/billing/bill_edits.h"
#include "features/data/live_records.h"
#include "features/data/peer_data.h"
#include "features/data/pending_txn.h"
#include "features/money/account_ledger.h"
#include "features/money/expense_commands.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/orders/day_bills.h"
#include "features/orders/many_bills.h"
#include "features/orders/number_issuing.h"
#include <QSysInfo>
#include <QUuid>
#include <algorithm>

namespace {

// A document that Record::fromJson can't read is left out, so one bad entry doesn't hide the rest
// of the board.
template <class Record>
QList<Record> recordsOf(const Board &board)
{
    QList<Record> records;
    for (const auto &doc : board)
        if (auto record = Record::fromJson(fromJsonText(doc.key()), membersOf(&doc.value())))
            records << *std::move(record);
    return records;
}

// The one of those that pass which comes first by `order`.
template <class Record, class Passes, class Order>
std::optional<Record> firstOf(const QList<Record> &records, Passes passes, Order order)
{
    // Points into `records` and is copied on return. The strict comparison keeps the earlier
    // record on a tie, and `order` is called just for records that passed, so it may rely on what
    // `passes` has checked.
    const Record *first = nullptr;
    for (const Record &record : records)
        if (passes(record) && (!first || order(record) < order(*first)))
            first = &record;
    return first ? std::optional(*first) : std::nullopt;
}

QString newId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

// The change carries the full document, not a difference. Fields missing from `data` are missing
// from what is sent.
void put(Tx &tx, const QString &restaurantId, const QString &kind, const QString &id, const JsonObject &data)
{
    queueOrderChange(tx, restaurantId, {.kind = kind, .op = QStringLiteral("put"), .docId = id, .details = {{"data", data}}});
}

// Nothing and 0 differ: a missing number leaves its key out, while a counted drawer of 0 is
// written as 0.
void putMaybe(JsonObject &json, std::string_view key, const std::optional<qint64> &number)
{
    if (number)
        json[key] = *number;
}

}

std::optional<DayOpen> DayOpen::fromJson(const QString &id, const JsonObject &json)
{
    // Without its day and time an opening can't be placed, so it is dropped. The other fields have
    // defaults.
    const auto day = wholeAt(json, "d"), at = wholeAt(json, "at");
    if (!day || !at)
        return std::nullopt;
    const JsonArray &by = elementsOf(memberOf(json, "by"));
    return DayOpen{.id = id, .day = int(*day), .openedAt = *at, .opening = wholeAt(json, "op").value_or(0), .note = textAt(json, "nt").value_or(QString()),
                   .device = textAt(json, "dev").value_or(QString()), .byName = by.size() < 2 ? std::nullopt : textOf(by[1])};
}

// `byName` isn't written. It is read from the second element of "by", and startDay sends the actor
// beside the data instead.
JsonObject DayOpen::toJson() const
{
    JsonObject json{{"d", day}, {"at", openedAt}, {"op", opening}};
    putTrimmed(json, "nt", note);
    json["dev"] = jsonText(device);
    return json;
}

std::optional<Shift> Shift::fromJson(const QString &id, const JsonObject &json)
{
    const JsonArray &biller = elementsOf(memberOf(json, "b"));
    const auto day = wholeAt(json, "d"), at = wholeAt(json, "at");
    // The biller must be exactly a pair of key and name. Day and start are required too, since the
    // choice of shifts rests on them.
    if (biller.size() != 2 || !day || !at)
        return std::nullopt;
    const auto text = [&json](const char *key) { return textAt(json, key).value_or(QString()); };
    return Shift{.id = id, .billerKey = anyText(&biller[0]), .billerName = anyText(&biller[1]), .device = text("dev"), .deviceName = text("dn"),
                 .series = textAt(json, "sr"), .day = int(*day), .startedAt = *at, .opening = wholeAt(json, "op").value_or(0), .endedAt = wholeAt(json, "end"),
                 .counted = wholeAt(json, "cnt"), .expected = wholeAt(json, "exp"), .bills = wholeAt(json, "n"), .net = wholeAt(json, "net"),
                 .note = text("nt"), .next = text("nx"), .payouts = readEach(elementsOf(memberOf(json, "po")), textOf),
                 .beside = wholeAt(json, "cb").value_or(0)};
}

// Keys of absent numbers are left out, which is how a shift that goes on is told from an ended
// one: it has no "end". Empty texts are left out as well and read back as empty. The note is
// trimmed here, so it may differ from the one in memory.
JsonObject Shift::toJson() const
{
    JsonObject json{{"b", {jsonText(billerKey), jsonText(billerName)}}, {"dev", jsonText(device)}};
    const auto putFilled = [&json](const char *key, const QString &text) {
        if (!text.isEmpty())
            json[key] = jsonText(text);
    };
    putFilled("dn", deviceName);
    putText(json, "sr", series);
    json["d"] = day;
    json["at"] = startedAt;
    json["op"] = opening;
    putMaybe(json, "end", endedAt);
    putMaybe(json, "cnt", counted);
    putMaybe(json, "exp", expected);
    putMaybe(json, "n", bills);
    putMaybe(json, "net", net);
    putFilled("nt", note.trimmed());
    putFilled("nx", next);
    if (!payouts.isEmpty())
        json["po"] = jsonTexts(payouts);
    putWhole(json, "cb", beside);
    return json;
}

std::shared_ptr<Live<QList<DayOpen>>> dayOpensProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::dayOpening, [](Tx &tx, const QString &id) { return recordsOf<DayOpen>(boardNow(tx, id, DocKind::dayOpening)); });
}

std::shared_ptr<Live<QList<Shift>>> shiftsProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::shift, [](Tx &tx, const QString &id) { return recordsOf<Shift>(boardNow(tx, id, DocKind::shift)); });
}

std::optional<DayOpen> openingOf(const QList<DayOpen> &opens, int day)
{
    return firstOf(opens, [day](const DayOpen &open) { return open.day == day; }, [](const DayOpen &open) { return open.openedAt; });
}

std::optional<Shift> openShiftOn(const QList<Shift> &shifts, const QString &device)
{
    // The start is negated so that firstOf finds the latest: of two open shifts begun at 1000 and
    // 2000, -2000 comes first and the second is taken.
    return firstOf(shifts, [&](const Shift &shift) { return !shift.endedAt && shift.device == device; }, [](const Shift &shift) { return -shift.startedAt; });
}

std::optional<Shift> lastEndedOn(const QList<Shift> &shifts, const QString &device)
{
    // Reading `endedAt` in the order is fine because `passes` has already required it.
    return firstOf(shifts, [&](const Shift &shift) { return shift.endedAt && shift.device == device; }, [](const Shift &shift) { return -*shift.endedAt; });
}

QList<Shift> shiftsOfDay(const QList<Shift> &shifts, int day)
{
    QList<Shift> ofDay;
    // Both bounds are strict: an open shift that began one to six days before `day` is listed, one
    // that began seven days before isn't.
    const auto goesOn = [day, weekAgo = shiftedDay(day, -7)](const Shift &shift) { return !shift.endedAt && shift.day < day && shift.day > weekAgo; };
    std::ranges::copy_if(shifts, std::back_inserter(ofDay), [=](const Shift &shift) { return shift.day == day || goesOn(shift); });
    std::ranges::sort(ofDay, {}, &Shift::startedAt);
    return ofDay;
}

// By which its till numbers bills, and marks those of other tills that were paid there.
static std::optional<QString> seriesOf(Tx &tx, const QString &restaurantId, const Shift &shift)
{
    // A shift stored without a letter falls back to the letter of the device that runs this.
    return shift.series ? shift.series : seriesLetter(tx, restaurantId);
}

static QList<Bill> billsPaidIn(Tx &tx, const QString &restaurantId, const Shift &shift)
{
    // A shift that goes on is taken up to the present moment, so its figures grow with each call.
    const qint64 end = shift.endedAt.value_or(tx.clock().milliseconds());
    // Taking off 1 ms moves the bound back a second just when the shift began on a full one: 5000
    // gives 4, but 5001 gives 5.
    QList<Bill> bills = billsPaidBetween(tx, restaurantId, (shift.startedAt - 1) / 1000, end / 1000);   // bills know whole seconds
    bills.removeIf([series = seriesOf(tx, restaurantId, shift)](const Bill &bill) { return bill.till() != series; });
    return bills;
}

QList<Shift> shiftsWithSales(Tx &tx, const QString &restaurantId, int day)
{
    QList<Shift> shifts = shiftsOfDay(recordsOf<Shift>(boardNow(tx, restaurantId, DocKind::shift)), day);
    for (Shift &shift : shifts) {
        // Both figures must be stored to be kept. If either is missing, both are computed from the
        // bills, in the returned copies alone; nothing is written.
        if (shift.bills && shift.net)
            continue;
        const SalesSummary sales = summarize(billsPaidIn(tx, restaurantId, shift));
        shift.bills = sales.bills;
        shift.net = sales.netSales;
    }
    return shifts;
}

// The day comes before the shift: where both are missing, StartDay is returned, and StartShift
// follows once the day has an opening.
BillingBlock TillState::block(const DaySettings &settings) const
{
    if (settings.openDay && !opening)
        return BillingBlock::StartDay;
    return settings.hasShifts() && !shift ? BillingBlock::StartShift : BillingBlock::None;
}

// The drawer amount comes from whichever is later, the end of this till's last shift or the start
// of the day. Say the day began at 9:00 with 500 and a shift ended at 14:00 with 2300 counted: the
// drawer is 2300 as of 14:00. Had that shift ended at 8:30, it would be 500 as of 9:00. With
// neither, `drawer` stays empty and `countedAt` 0.
TillState tillState(Tx &tx, const Restaurant &restaurant)
{
    const QList<Shift> shifts = recordsOf<Shift>(boardNow(tx, restaurant.id, DocKind::shift));
    TillState till{.today = businessDay(tx.clock().now(), restaurant.dayStartMinutes()), .device = installId(tx)};
    till.opening = openingOf(recordsOf<DayOpen>(boardNow(tx, restaurant.id, DocKind::dayOpening)), till.today);
    till.shift = openShiftOn(shifts, till.device);
    const auto last = lastEndedOn(shifts, till.device);      // it may have begun last night, and ended after the day was started
    const bool isOfToday = last && businessDay(QDateTime::fromMSecsSinceEpoch(*last->endedAt), restaurant.dayStartMinutes()) == till.today;
    // An uncounted drawer takes the expected amount. If that is missing too, `drawer` is empty
    // although `countedAt` is set.
    if (isOfToday && (!till.opening || till.opening->openedAt <= *last->endedAt))
        std::tie(till.drawer, till.countedAt) = std::tuple(last->counted ? last->counted : last->expected, *last->endedAt);
    else if (till.opening)
        std::tie(till.drawer, till.countedAt) = std::tuple(till.opening->opening, till.opening->openedAt);
    return till;
}

// Doesn't look for an opening that exists already. When two tills each queue one, openingOf
// settles on the earliest.
QString startDay(Tx &tx, const QString &restaurantId, int day, qint64 opening, const QString &note, const Actor &actor)
{
    const DayOpen open{.id = newId(), .day = day, .openedAt = tx.clock().milliseconds(), .opening = opening, .note = note, .device = installId(tx)};
    queueOrderChange(tx, restaurantId, {.kind = DocKind::dayOpening, .op = QStringLiteral("put"), .docId = open.id, .details = {{"data", open.toJson()}, {"lby", actor.toJson()}}});
    return open.id;
}

// Doesn't end a shift that is still open here. With two open at one till, openShiftOn takes the
// one that began last.
Shift startShift(Tx &tx, const QString &restaurantId, int day, const Biller &biller, qint64 opening)
{
    const Shift shift{.id = newId(), .billerKey = biller.key, .billerName = biller.name, .device = installId(tx), .deviceName = QSysInfo::machineHostName().left(60),
                      .series = seriesLetter(tx, restaurantId), .day = day, .startedAt = tx.clock().milliseconds(), .opening = opening};
    put(tx, restaurantId, DocKind::shift, shift.id, shift.toJson());
    return shift;
}

// One that began before this till had a letter for its bills has it now.
Shift endShift(Tx &tx, const QString &restaurantId, Shift shift)
{
    // An end set by the caller is kept, else it is now. It can't fall before the start, even if
    // the clock was set back: begun at 10000 and ended at 9000 gives 10000.
    shift.endedAt = std::max(shift.endedAt.value_or(tx.clock().milliseconds()), shift.startedAt);
    if (!shift.series)
        shift.series = seriesLetter(tx, restaurantId);
    put(tx, restaurantId, DocKind::shift, shift.id, shift.toJson());
    return shift;
}

// Pass what endShift returned. The whole document is written, so a copy from before the end would
// store the shift as still going on.
Shift nextBiller(Tx &tx, const QString &restaurantId, Shift ended, const QString &next)
{
    ended.next = next;
    put(tx, restaurantId, DocKind::shift, ended.id, ended.toJson());
    return ended;
}

// The one that goes on at this till, if any.
template <class Edit>
static void changeOpenShift(Tx &tx, const QString &restaurantId, Edit edit)
{
    // The shift is read anew in this transaction, so an edit builds on what the board has now
    // rather than on a copy the caller may have held for long. Without an open shift nothing is
    // written.
    if (auto shift = openShiftOn(recordsOf<Shift>(boardNow(tx, restaurantId, DocKind::shift)), installId(tx))) {
        edit(*shift);
        put(tx, restaurantId, DocKind::shift, shift->id, shift->toJson());
    }
}

// The expense comes first because the shift notes its id. Without an open shift here the expense
// is still added, and isOutOfDrawerOf later assigns it by time.
QString payOutTips(Tx &tx, const QString &restaurantId, const Expense &payout)
{
    const QString id = addExpense(tx, restaurantId, payout);
    changeOpenShift(tx, restaurantId, [&id](Shift &shift) { shift.payouts << id; });
    return id;
}

// Give a positive amount for cash that leaves: 5000 takes `beside` from 0 to -5000, which lowers
// the expected drawer by as much.
void giveBackForRider(Tx &tx, const QString &restaurantId, qint64 paise)
{
    changeOpenShift(tx, restaurantId, [paise](Shift &shift) { shift.beside -= paise; });
}

// The figures of the shift in which it was paid have its tip as it is now.
void moveTip(Tx &tx, const QString &restaurantId, const Bill &before, const Bill &after)
{
    // A tip counts just while its bill is settled and the tip is on cash. One of 50 that turns out
    // to be on another account gives 0 - 50 = -50, the reverse gives 50.
    const auto inCash = [](const Bill &bill) { return bill.isSettled() && bill.tip && bill.tip->account == u"cash" ? bill.tip->amount : 0; };
    const qint64 moved = inCash(after) - inCash(before);
    if (moved == 0)
        return;
    changeOpenShift(tx, restaurantId, [&](Shift &shift) {
        // Limited to bills of this till saved before the shift began. A bill paid during the shift
        // brings its present tip into the figures by itself, and adding the difference would count
        // it twice.
        if (shift.series == before.till() && before.savedAt.value_or(before.createdAt) < shift.startedAt / 1000)
            shift.beside += moved;
    });
}

// Cash leaves one drawer. Where a device without a shift has written it down, it counts for the shift that began first on the latest day:
// older ones may have been forgotten, or their till is lost.
static bool isOutOfDrawerOf(const Shift &shift, const QList<Shift> &all, const Expense &payout)
{
    // A shift that lists the payout settles the question, whatever the times say.
    const auto hasPaid = [&payout](const Shift &one) { return one.payouts.contains(payout.id); };
    if (hasPaid(shift) || std::ranges::any_of(all, hasPaid))
        return hasPaid(shift);
    // Among the shifts running when it was paid, the one with the smallest tuple wins: latest day,
    // then earliest start, then id, so that devices with the same shifts agree. With one from day
    // 3 still open and two from day 5 begun at 9:00 and 10:00, a payout at 11:00 belongs to that
    // of 9:00. The shift given needn't be in `all`, as drawerNow's isn't.
    return std::ranges::none_of(all, [&](const Shift &other) {
        const bool wentOn = other.startedAt <= payout.paidAt && payout.paidAt <= other.endedAt.value_or(payout.paidAt);
        return wentOn && std::tuple(-other.day, other.startedAt, other.id) < std::tuple(-shift.day, shift.startedAt, shift.id);
    });
}

// What the bill itself tells of the cash that it has moved between two moments, in seconds, after it was paid.
static qint64 cashMovedLater(const Bill &bill, qint64 from, qint64 to)
{
    const auto isWithin = [=](std::optional<qint64> at) { return at && *at >= from && *at <= to; };
    // Cancelling gives back the bill's cash: 300 taken in cash counts as -300 if the bill was
    // voided between the two moments, both included.
    qint64 moved = bill.status == BillStatus::Voided && isWithin(bill.voidedAt) ? -amountOn(QStringLiteral("cash"), bill.moneyIn()) : 0;
    for (const BillEdit &edit : bill.edits)
        if (const auto change = isWithin(edit.at) ? paymentChange(edit) : std::nullopt; change && !change->isCorrection)
            moved += change->cash();
    return moved;
}

// Adds up what the drawer took and gave in the shift: bills paid in it, later changes to bills
// saved before it, and tips paid out in cash. A shift without an end is reckoned up to now.
ShiftFigures shiftFigures(Tx &tx, const QString &restaurantId, const Shift &shift)
{
    const qint64 end = shift.endedAt.value_or(tx.clock().milliseconds());
    const auto series = seriesOf(tx, restaurantId, shift);
    const QList<Bill> bills = billsPaidIn(tx, restaurantId, shift);
    ShiftFigures figures{.sales = summarize(bills)};
    // `cashBeside` moves from one figure to the other, so the expected drawer stays the same: cash
    // of 1000 with 200 beside becomes 800 and 200.
    figures.changedBills = shift.beside + figures.sales.cashBeside;
    figures.cash = figures.sales.cash() - figures.sales.cashBeside;
    constexpr int days = 31;                 // older bills are left to the day's close
    const qint64 start = shift.startedAt / 1000;
    for (const Bill &bill : billsChangedLater(tx, restaurantId, shiftedDay(shift.day, -days), shiftedDay(shift.day, days)))
        if (bill.till() == series && bill.savedAt.value_or(bill.createdAt) < start)
            figures.changedBills += cashMovedLater(bill, start, end / 1000);
    const QList<Shift> all = recordsOf<Shift>(boardNow(tx, restaurantId, DocKind::shift));
    eachDocOfKind(tx, restaurantId, QStringLiteral("exp"), [&](const DocView &doc) {
        const Expense expense = Expense::fromRow(doc.id(), parseJsonObject(doc.data), true);
        const bool isCashTip = expense.isTipPayout() && !expense.cancelled && expense.accountId == u"cash";
        // The time must lie within the shift even for a payout the shift lists. The search through
        // the other shifts runs last, for the few expenses that pass the rest.
        if (isCashTip && expense.paidAt >= shift.startedAt && expense.paidAt <= end && isOutOfDrawerOf(shift, all, expense))
            figures.tipsPaidOut += expense.amount;
    });
    return figures;
}

std::optional<qint64> drawerNow(Tx &tx, const Restaurant &restaurant)
{
    const TillState till = tillState(tx, restaurant);
    // Stands for the time since the last count. It has no series, so this till's letter applies,
    // and no end, so it reaches up to now.
    const Shift since{.id = {}, .billerKey = {}, .billerName = {}, .device = till.device, .deviceName = {}, .day = till.today, .startedAt = till.countedAt};
    // With no known starting amount there is no answer, rather than 0. A drawer can't hold less
    // than nothing, so an expected -50 is given as 0.
    return till.drawer ? std::optional(std::max(0LL, shiftFigures(tx, restaurant.id, since).expectedAfter(*till.drawer))) : std::nullopt;
}

bool isOnlyDrawer(Tx &tx, const QString &restaurantId, int day)
{
    // A bill of another till that was paid without cash doesn't matter, and a day without bills
    // counts as having one drawer.
    const auto isElsewhere = [series = seriesLetter(tx, restaurantId)](const Bill &bill) { return bill.till() != series && amountOn(QStringLiteral("cash"), bill.moneyIn()) > 0; };
    return std::ranges::none_of(billsOfDay(tx, restaurantId, day), isElsewhere);
}

qint64 estimatedCashSince(Tx &tx, const QString &restaurantId, qint64 stamp)
{
    // Turns the shared stamp into this device's time, in which bills and expenses are compared.
    // With a stamp of 7000, shared time 10000 and local time 12000, `at` is 9000: three seconds
    // ago on both clocks.
    const qint64 now = tx.clock().milliseconds(), at = stamp - stampNow(tx) + now;
    // Starts with the next full second, so a bill from the same second as `at` is left out.
    qint64 paise = summarize(billsPaidBetween(tx, restaurantId, at / 1000 + 1, now / 1000)).cash();
    eachDocOfKind(tx, restaurantId, QStringLiteral("exp"), [&](const DocView &doc) {
        const Expense expense = Expense::fromRow(doc.id(), parseJsonObject(doc.data), true);
        if (!expense.cancelled && expense.accountId == u"cash" && expense.paidAt > at && expense.paidAt <= now)
            paise -= expense.amount;
    });
    for (const MoneyTxn &txn : pendingTxnsNow(tx, restaurantId) + peerTxnsNow(tx, restaurantId)) {   // to the bank, from customers
        // Transactions for sales, refunds, expenses and their reversals are skipped because the
        // bills and expenses above have already brought those amounts.
        const bool isKnown = txn.type == TxnType::Sale || txn.type == TxnType::Refund || txn.type == TxnType::Expense || isOfBillChange(txn.type, txn.note)
                             || (txn.type == TxnType::Reversal && undoesExpense(txn.category, txn.note));
        // `txn.at` is compared with `stamp` itself, not with the local `at`.
        paise += isKnown || txn.at <= stamp ? 0 : txn.amountFor(QStringLiteral("cash"));
    }
    return paise;
}
