/*
 * Keeps the money and stock books in line with what bills say. missing() compares a bill with the
 * entries that refer to it, and balance() books the difference. Tills book their own changes, so
 * this happens only for a bill that several of them changed, and once none has more to tell:
 * billWasChanged() opens that wait and tillHasToldAll() ends it. billIsReplaced() and
 * editsAreReplaced() note what a new version of a bill undoes, which the check of refunds and the
 * comparison use later.
 */
#include "cloud/store/bill_books.h"
#include "cloud/store/history.h"
#include "cloud/store/rights.h"
#include "core/db/docs.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/billing/bill_edits.h"
#include "features/data/money_models.h"
#include "features/data/records.h"
#include "features/data/stock_move.h"
#include "features/delivery/delivery.h"
#include "features/orders/bill_documents.h"
#include <QUuid>
#include <ranges>

namespace cloud {

namespace {

// In bill_changes, told is 0 while a session may still send entries for the bill. In bill_refunds,
// most is the highest sum that came in on an account, and due is what may still go back from it.
// The moves in replaced_moves belong to edits that a newer version of the bill no longer has.
const Tables tables("CREATE TABLE IF NOT EXISTS bill_changes (restaurant_id TEXT NOT NULL, bill_id TEXT NOT NULL, session TEXT NOT NULL,"
                    " told INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (restaurant_id, bill_id, session)) WITHOUT ROWID;"
                    "CREATE INDEX IF NOT EXISTS bill_changes_untold ON bill_changes (restaurant_id, session) WHERE NOT told;"
                    "CREATE TABLE IF NOT EXISTS bill_refunds (restaurant_id TEXT NOT NULL, bill_id TEXT NOT NULL, account TEXT NOT NULL, customer_id TEXT NOT NULL,"
                    " most INTEGER NOT NULL, due INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (restaurant_id, bill_id, account, customer_id)) WITHOUT ROWID;"
                    "CREATE TABLE IF NOT EXISTS replaced_moves (restaurant_id TEXT NOT NULL, id TEXT NOT NULL, PRIMARY KEY (restaurant_id, id)) WITHOUT ROWID;");

// In the result of missing(), a sum above 0 in money or stock still has to be booked, and one
// below 0 was booked too much.
struct Books {
    std::map<std::pair<QString, QString>, qint64> money;   // by account, and by customer on their credit
    std::map<QString, double> stock;                       // what was used of each item
    std::map<QString, qint64> kept;                        // on each account, once all is told
};

// The customer matters for the "credit" account only. Other accounts get an empty one, so that the
// same account is not split among customers. Pass 1 for what a bill says and -1 for what is
// booked.
void add(Books &books, const Payments &payments, const QString &customer, qint64 times)
{
    for (const Payment &payment : payments)
        books.money[{payment.account, payment.account == u"credit" ? customer : QString()}] += times * payment.amount;
}

// What came in for it. Of a delivery that may be before its bill is settled.
Payments moneyFor(Tx &tx, const QString &restaurantId, const Bill &bill)
{
    // A delivery has the same id as its bill. Once the bill is settled, or if there is no
    // delivery, the bill itself tells what came in.
    const auto row = bill.isSettled() ? std::nullopt : getDoc(tx, restaurantId, DocKind::delivery, bill.id);
    const auto delivery = row ? Delivery::fromJson(bill.id, parseJsonObject(row->data)) : std::nullopt;
    return delivery ? delivery->paidSoFar() : bill.moneyIn();
}

bool isReplaced(Tx &tx, const QString &restaurantId, const QString &moveId)
{
    return firstRow(tx, "SELECT 1 FROM replaced_moves WHERE restaurant_id = ? AND id = ?", [](SQLite::Statement &) { return true; }, restaurantId, moveId).has_value();
}

// What is still missing in the books of a bill, or too much.
Books missing(Tx &tx, const QString &restaurantId, const Bill &bill)
{
    Books books;
    // A cancelled bill asks for nothing, so whatever is booked for it comes out as too much: 50000
    // from a sale that was not refunded gives -50000.
    if (bill.status != BillStatus::Voided) {
        const Payments money = moneyFor(tx, restaurantId, bill);
        add(books, money, bill.customer ? bill.customer->id : QString(), 1);
        for (const Payment &payment : money)
            books.kept[payment.account] += payment.amount;
        for (const auto &[item, qty] : bill.stockUse.asKeyValueRange())
            books.stock[item] += qty;
    }

    for (const Json &json : entriesOf(tx, restaurantId, "order/" + bill.id, {}, -1)) {
        const JsonObject &entry = json.as_object();
        // Given back in another way than it came in: the bill says what is left of that.
        const bool isBeside = isBesideBill(entry) && !isReplaced(tx, restaurantId, needText(entry, "id"));
        for (const Json &value : elementsOf(entry.if_contains("l"))) {
            const JsonArray &line = value.as_array();
            // Lines with two parts are money, an account and an amount. Longer ones are stock.
            if (line.size() != 2) {
                books.stock[*textOf(line[0])] += *numberOf(line[1]);   // a sale has a quantity below 0
                continue;
            }
            const Payment payment = *Payment::fromJson(value);
            if (isBeside)
                books.kept[payment.account] += payment.amount;
            else
                add(books, {payment}, textAt(entry, "cu").value_or(QString()), -1);
        }
    }
    return books;
}

// What all corrections have in common, under a fresh id and with the bill as their reason. The
// caller adds the lines, and may set another time.
JsonObject correction(const Sender &sender, const Bill &bill, const char *op, const QString &type)
{
    return {{"id", jsonText(QUuid::createUuid().toString(QUuid::WithoutBraces))}, {"op", op}, {"t", jsonText(type)}, {"at", sender.now},
            {"ref", jsonText(bill.id)}, {"nt", jsonText("Corrected to bill " + bill.number)}};
}

// A rider had handed over what he was paid, so it went back from the till, and the cancellation didn't know that some had gone back before.
void returnToTill(Tx &tx, const Sender &sender, const Bill &bill, const Books &books)
{
    // The bill is cancelled here, so kept holds only what was moved beside it. The smaller of the
    // two sums is transferred: with 10000 missing and 15000 moved, 10000 goes from the rider to
    // the cash. Accounts that are not a rider's are left alone.
    for (const auto &[account, moved] : books.kept) {
        const auto record = recordWith<MoneyAccount>(tx, sender.restaurantId, account);
        const auto tooMuch = books.money.find({account, QString()});
        const qint64 paise = tooMuch == books.money.end() ? 0 : std::min(tooMuch->second, moved);
        if (!record || record->kind != AccountKind::Rider || paise <= 0)
            continue;
        JsonObject operation = correction(sender, bill, "txn", txnTypeCode(TxnType::Transfer));
        operation["l"] = jsonList(Payments{{account, -paise}, {QStringLiteral("cash"), paise}});
        takeOperation(tx, sender, "money", operation);
    }
}

void balance(Tx &tx, const Sender &sender, const Bill &bill)
{
    // Read once, before anything is booked. The transfers of returnToTill() don't change these
    // sums, so the sale for the missing money still follows below.
    const Books books = missing(tx, sender.restaurantId, bill);
    if (bill.status == BillStatus::Voided)
        returnToTill(tx, sender, bill, books);
    // An operation can name one customer, so credit is booked apart for each of them. Sums of 0
    // are left out, and a customer with nothing else gets no operation, which is why the first
    // line can be read below.
    std::map<QString, JsonArray> byCustomer;
    for (const auto &[place, paise] : books.money)
        if (paise != 0)
            byCustomer[place.second].push_back({jsonText(place.first), paise});
    for (const auto &[customer, lines] : byCustomer) {
        const bool isIn = lines[0].as_array()[1].as_int64() > 0;
        JsonObject operation = correction(sender, bill, "txn", txnTypeCode(isIn ? TxnType::Sale : TxnType::Refund));
        operation["l"] = lines;
        if (!customer.isEmpty())
            operation["cu"] = jsonText(customer);
        takeOperation(tx, sender, "money", operation);
    }
    for (const auto &[item, qty] : books.stock) {
        // Quantities are fractions, and adding them leaves tiny remains: 0.1 + 0.2 - 0.3 is not
        // quite 0. Without rounding to three places, that would be booked as a move.
        const double rest = round3(qty);
        if (rest == 0)
            continue;
        // The type says the direction and the quantity is written without a sign. With 3 used and
        // 2 booked, a sale of 1 follows; with 2 used and 3 booked, 1 is voided.
        JsonObject operation = correction(sender, bill, "move", moveTypeCode(rest > 0 ? MoveType::Sale : MoveType::Voided));
        // Takes the time of the bill instead of now, turned from seconds into milliseconds.
        operation["at"] = bill.createdAt * 1000;
        operation["lines"].emplace_array().push_back({jsonText(item), std::abs(rest)});
        takeOperation(tx, sender, "stock", operation);
    }
}

// By several tills, of which none has anything more to tell. Those that signed out never will.
bool isContested(Tx &tx, const QString &restaurantId, const QString &billId)
{
    // The minimum is 1 only if each session has told all or is gone. With one till done and the
    // other signed out the bill is ready, but not while the other is still signed in with
    // something to tell. Without changes the count is 0, and there is still a row to read.
    const auto read = [](SQLite::Statement &row) { return row.getColumn(0).getInt() > 1 && row.getColumn(1).getInt() == 1; };
    return *firstRow(tx, "SELECT count(*), min(told OR NOT EXISTS (SELECT 1 FROM sessions WHERE id = session)) FROM bill_changes"
                         " WHERE restaurant_id = ? AND bill_id = ?", read, restaurantId, billId);
}

}

// A till that had told all and changes the bill again has to tell again, so its mark goes back to
// 0.
void billWasChanged(Tx &tx, const QString &restaurantId, const QString &billId, const QString &session)
{
    tx.run("INSERT INTO bill_changes (restaurant_id, bill_id, session) VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET told = 0", restaurantId, billId, session);
}

void billIsReplaced(Tx &tx, const QString &restaurantId, const Bill &before, bool givesMoneyBack)
{
    Books books;
    // Takes the bill as it was before the change, as this is the money that can go back.
    add(books, moneyFor(tx, restaurantId, before), before.customer ? before.customer->id : QString(), 1);
    // Keeps the highest sum and doesn't add them up: a bill that had 50000 in cash and later 30000
    // stays at 50000.
    for (const auto &[place, paise] : books.money)
        tx.run("INSERT INTO bill_refunds (restaurant_id, bill_id, account, customer_id, most) VALUES (?, ?, ?, ?, ?)"
               " ON CONFLICT DO UPDATE SET most = max(most, excluded.most)", restaurantId, before.id, place.first, place.second, paise);
    // Raises what may go back on each account noted for the bill, also on those from earlier
    // versions. needReasonOnBill() uses it up as refunds arrive.
    if (givesMoneyBack)
        tx.run("UPDATE bill_refunds SET due = due + most WHERE restaurant_id = ? AND bill_id = ?", restaurantId, before.id);
}

void editsAreReplaced(Tx &tx, const QString &restaurantId, const Bill &before, const Bill &after)
{
    for (const BillEdit &edit : after.edits)                     // it may tell of one again
        tx.run("DELETE FROM replaced_moves WHERE restaurant_id = ? AND id = ?", restaurantId, idOfMoves(after.id, edit));
    // Puts the edits of both versions together. If keptEdits() makes the new list out of them, the
    // missing ones were merely dropped for their number, and their moves stay valid.
    QList<BillEdit> all = before.edits;
    std::ranges::copy_if(after.edits, std::back_inserter(all), [&](const BillEdit &edit) { return !before.edits.contains(edit); });
    if (keptEdits(all) == after.edits)
        return;
    // Goes from the newest back to the first edit that both versions have. With 1, 2, 3 before and
    // 1, 2, 4 after, the moves of 3 are replaced and the search ends at 2.
    for (const BillEdit &edit : before.edits | std::views::reverse) {
        if (after.edits.contains(edit))
            return;                          // older ones that are missing were one too many
        tx.run("INSERT INTO replaced_moves (restaurant_id, id) VALUES (?, ?) ON CONFLICT DO NOTHING", restaurantId, idOfMoves(before.id, edit));
    }
}

std::map<QString, qint64> keptOf(Tx &tx, const QString &restaurantId, const Bill &bill)
{
    return missing(tx, restaurantId, bill).kept;
}

// A till tells first what went back of each payment, and then which other account has paid that.
static void needRefundsFor(Tx &tx, const QString &restaurantId, const JsonObject &move)
{
    // Collects for each account how much of its refunds no move has covered yet. Refunds have sums
    // below 0 and add to it, while moves that are booked already take their positive sums away.
    Books left;
    for (const Json &json : entriesOf(tx, restaurantId, "order/" + needText(move, "ref"), {}, -1)) {
        const JsonObject &entry = json.as_object();
        const bool isMove = isBesideBill(entry);
        if (!isMove && textAt(entry, "t") != txnTypeCode(TxnType::Refund))
            continue;
        for (const MoneyLine &line : MoneyLine::listFrom(memberOf(entry, "l")))
            left.money[{line.accountId, {}}] += isMove ? -std::max(0LL, line.paise) : std::max(0LL, -line.paise);
    }
    // After a refund of 20000 and a move of 5000, another move of 15000 passes and one of 16000
    // doesn't. An account without refunds has 0, so nothing can be moved for it.
    for (const MoneyLine &line : MoneyLine::listFrom(memberOf(move, "l")))
        if (line.paise > left.money[{line.accountId, {}}])
            throw ApiException(409, "not-on-bill", "The bill does not say that this money goes back.");
}

// Money that comes in needs no reason. Money that goes back needs one of two: the books have too
// much of it, or a replaced bill has left enough due.
void needReasonOnBill(Tx &tx, const QString &restaurantId, const JsonObject &entry)
{
    if (isBesideBill(entry))
        return needRefundsFor(tx, restaurantId, entry);
    const QString billId = needText(entry, "ref");
    const auto bill = storedBill(tx, restaurantId, billId);
    Books books, rest = bill ? missing(tx, restaurantId, *bill) : Books();
    add(books, readEach(elementsOf(memberOf(entry, "l")), Payment::fromJson), textAt(entry, "cu").value_or(QString()), 1);
    for (const auto &[place, paise] : books.money) {
        // For a refund of 15000 this holds if at least 15000 is too much in the books, so it can't
        // overshoot. If the bill isn't found, nothing is too much.
        const bool wasTooMuch = rest.money[place] <= paise;  // the books come closer to what the bill says now
        // Uses up what is due in the same statement that checks it. With 30000 due, a refund of
        // 20000 leaves 10000; a second one would go below 0, changes no row and is refused. If the
        // books had too much anyway, it passes and what is due stops at 0.
        const int due = paise >= 0 ? 1 : tx.run("UPDATE bill_refunds SET due = max(0, due + ?1) WHERE restaurant_id = ?2 AND bill_id = ?3 AND account = ?4"
                                                " AND customer_id = ?5 AND (?6 OR due + ?1 >= 0)",
                                                paise, restaurantId, billId, place.first, place.second, wasTooMuch);
        if (due == 0 && !wasTooMuch)
            throw ApiException(409, "not-on-bill", "The bill does not say that this money goes back.");
    }
}

void tillHasToldAll(Tx &tx, Sender sender, const QString &session)
{
    sender.mayGive = true;                   // the bills say so
    QStringList bills;
    const auto add = [&bills](SQLite::Statement &row) { bills << textIn(row.getColumn(0)); };
    // The bills are collected before the marks change, as afterwards they could no longer be told
    // from older ones.
    tx.each("SELECT bill_id FROM bill_changes WHERE restaurant_id = ? AND session = ? AND NOT told", add, sender.restaurantId, session);
    // Has to come before the loop: isContested() also looks at this session's rows and would find
    // it still telling.
    tx.run("UPDATE bill_changes SET told = 1 WHERE restaurant_id = ? AND session = ? AND NOT told", sender.restaurantId, session);
    for (const QString &id : bills) {
        const auto bill = storedBill(tx, sender.restaurantId, id);
        // A bill that one till alone has changed is left as it is. With several, whichever
        // finishes last sets off the correction.
        if (bill && isContested(tx, sender.restaurantId, id))
            balance(tx, sender, *bill);
    }
}

}
