/*
 * Carries out what buyers do with purchases: ordering, receiving, paying, sending back and
 * cancelling. The functions run inside the caller's transaction and go by the purchase as it is
 * stored now, not as the screen last showed it. Checks come first and throw ValidationException;
 * then putPurchase queues the document, and queueWith ties the stock and ledger entries to that
 * change. changeExpense and withdrawExpense go the other way, from an expense to its bill through
 * billOf, so that the ledger and the board agree on amount and account.
 */
#include "features/purchases/purchase_commands.h"
#include "core/business_day.h"
#include "core/db/outbox.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/billing/delivery_platforms.h"
#include "features/data/changed_fields.h"
#include "features/data/data_sync.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/inventory/stock_commands.h"
#include "features/money/expense_commands.h"
#include "features/money/party_commands.h"
#include <algorithm>

namespace {

Purchase stored(Tx &tx, const QString &restaurantId, const QString &key)
{
    const auto purchase = purchaseNow(tx, restaurantId, key);
    if (!purchase)
        throw ValidationException(QStringLiteral("This purchase is no longer there."));
    return *purchase;
}

void needOpen(const Purchase &purchase)
{
    if (purchase.isReceived())
        throw ValidationException(QStringLiteral("This order was received already."));
    if (!purchase.isOpen())
        throw ValidationException(QStringLiteral("This order was cancelled."));
}

void needReceived(const Purchase &bill)
{
    if (!bill.isReceived())
        throw ValidationException(bill.isOpen() ? QStringLiteral("This order hasn’t come yet.") : QStringLiteral("This bill was cancelled."));
}

// What it has of a text, after `before`.
QString after(const char *before, const std::optional<QString> &text)
{
    return text && !text->isEmpty() ? QString::fromUtf8(before) + *text : QString();
}

QString noteOf(const Purchase &purchase)
{
    return QStringLiteral("Purchase") + after(" · ", purchase.supplierName) + after(" · bill ", purchase.billNo);
}

int dayOf(const Buyer &buyer, qint64 time)
{
    return businessDay(QDateTime::fromMSecsSinceEpoch(time), buyer.restaurant.dayStartMinutes());
}

// What is owed for a received bill, as the ledger has it.
Expense expenseOf(const Buyer &buyer, const Purchase &bill)
{
    // arrivedAt() is the time at which receivePurchase booked it, so the day is the one first
    // booked. A bill without expenseId gives an empty id, which needBooked lets pass.
    return {.id = bill.expenseId.value_or(QString()), .category = QStringLiteral("raw"), .amount = bill.total(), .accountId = QStringLiteral("pay"),
            .paidAt = bill.arrivedAt(), .day = dayOf(buyer, bill.arrivedAt()), .note = noteOf(bill), .addedBy = buyer.actor.name, .supplierId = bill.supplierId};
}

// Another device sends the bill first, and then what is owed for it. Meanwhile this one may still have that of a receipt that was refused.
void needBooked(Tx &tx, const QString &restaurantId, const Expense &owed)
{
    const bool isRefused = std::ranges::count(refusedWithOthers(tx, restaurantId), owed.id, &OutboxRow::id) > 0;
    // A refused entry counts as not booked even if it is found here. Expenses from before the
    // first synced day pass without a look at the ledger.
    if (!owed.id.isEmpty() && owed.day >= firstSyncedExpenseDay(tx.clock()) && (isRefused || !expenseWith(tx, restaurantId, owed.id)))
        throw ValidationException(QStringLiteral("This bill is still coming from another device. Try again in a moment."));
}

// The received purchase that this expense pays for, or that is owed by it.
std::optional<Purchase> billOf(Tx &tx, const QString &restaurantId, const Expense &expense)
{
    const QList<Purchase> purchases = purchasesNow(tx, restaurantId);
    // An expense belongs to a bill as its cost or as its late payment. Cancelled purchases are
    // left out, so an expense of theirs is treated like one without a bill.
    const auto found = std::ranges::find_if(purchases, [&](const Purchase &purchase) {
        return purchase.isReceived() && (purchase.isCost(expense.id) || purchase.latePayment() == expense.id);
    });
    if (found == purchases.end())
        return std::nullopt;
    needBooked(tx, restaurantId, expense);
    return *found;
}

QList<StockLine> stockLines(const QList<StockBack> &back)
{
    QList<StockLine> lines;
    for (const StockBack &one : back)
        lines.append({.itemId = one.itemId, .qty = one.qty});
    return lines;
}

// Marks on the lines what goes back. No more can than is still here from this bill.
void takeBack(Purchase &bill, const QList<StockBack> &back)
{
    // Quantities add up in `returned` as the loop goes on, so an item named twice is checked
    // against what the first left. If a later one throws, nothing has been stored, as callers put
    // the bill afterwards.
    for (const StockBack &one : back) {
        const auto line = std::ranges::find(bill.lines, one.itemId, &PurchaseLine::itemId);
        if (line == bill.lines.end())
            throw ValidationException(QStringLiteral("This bill was changed meanwhile. Please look at it again."));
        // Of 10 received and 4 returned, 6 may still go and 7 throws. sameQuantity allows for
        // rounding.
        if (one.qty > line->kept() + sameQuantity)
            throw ValidationException(QStringLiteral("Only %1 %2 of %3 is left to send back.").arg(qtyText(line->kept()), line->unit, line->name));
        line->returned = round3(line->returned + one.qty);
    }
}

void returnStock(Tx &tx, const QString &restaurantId, const Purchase &bill, const QList<StockBack> &back)
{
    const QString note = QStringLiteral("Returned") + after(" to ", bill.supplierName) + after(" · bill ", bill.billNo);
    stockReturnLines(tx, restaurantId, stockLines(back), note, bill.key);
}

}

// `before` is the order as the person opened it, null for a new one. An order stored already is
// merged through withChanges, so what others changed meanwhile stays; a new one gets its PO number
// here if `numbered`.
Purchase saveOrder(Tx &tx, const QString &restaurantId, const Buyer &buyer, const std::optional<Purchase> &before,
                   const Purchase &order, bool numbered)
{
    buyer.need("stock", "order from suppliers");
    Purchase saved = order;
    if (const auto now = purchaseNow(tx, restaurantId, order.key)) {
        if (!before)
            return *now;                             // the same press again
        needOpen(*now);
        saved = withChanges(*now, *before, order);
    } else if (numbered) {
        saved.number = nextPoNumber(purchasesNow(tx, restaurantId));
    }
    putPurchase(tx, restaurantId, saved);
    return saved;
}

Purchase cancelOrder(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key)
{
    buyer.need("stock", "cancel orders to suppliers");
    Purchase order = stored(tx, restaurantId, key);
    if (order.status == PurchaseStatus::Cancelled)
        return order;
    needOpen(order);
    order.status = PurchaseStatus::Cancelled;
    putPurchase(tx, restaurantId, order);
    return order;
}

// Doesn't throw: an order that is gone, received or cancelled just gives false. Sending again
// replaces the time.
bool markSent(Tx &tx, const QString &restaurantId, const QString &key)
{
    auto order = purchaseNow(tx, restaurantId, key);
    if (!order || !order->isOpen())
        return false;
    order->sentAt = tx.clock().milliseconds();
    putPurchase(tx, restaurantId, *order);
    return true;
}

// Turns a receipt into a bill, with or without an order stored before it. What others did to the
// order is taken over first, then the supplier and the payment are settled, and last the bill is
// queued together with its stock, expense, payment and the order of the rest. The ids come from
// deliveryEntryId, so a receipt booked on two devices has the same ones.
Received receivePurchase(Tx &tx, const QString &restaurantId, const Buyer &buyer, const Receipt &receipt)
{
    buyer.need("stock", "receive purchases");
    const qint64 now = tx.clock().milliseconds();
    Purchase bill = receipt.purchase;
    QList<PurchaseLine> addedSince;
    if (auto order = purchaseNow(tx, restaurantId, bill.key)) {
        needOpen(*order);                            // also on another device, whose receipt is here already
        bill.createdAt = order->createdAt;
        bill.number = order->number;
        bill.sentAt = order->sentAt;
        bill.restOf = order->restOf;
        if (receipt.opened)
            addedSince = takeOrderedSince(bill, *order, *receipt.opened);
    }
    const auto supplier = receipt.supplier ? receipt.supplier
                                           : supplierWith(allRecords<Supplier>(tx, restaurantId), buyer.restaurant, bill.supplierId);
    // Of a total of 1000, paidNow 400 pays 400, 1500 pays 1000, and none given pays all 1000;
    // without an account nothing is paid.
    const qint64 total = bill.total(), paid = receipt.paidFrom.isEmpty() ? 0 : std::clamp(receipt.paidNow.value_or(total), 0LL, total);
    if (!supplier && total > 0 && receipt.paidFrom.isEmpty())
        throw ValidationException(QStringLiteral("Choose the supplier to pay later, or the account it was paid from."));

    bill.status = PurchaseStatus::Received;
    bill.receivedAt = now;
    Expense expense{.id = deliveryEntryId(bill.key, "bill"), .category = QStringLiteral("raw"), .amount = total, .accountId = receipt.paidFrom, .paidAt = now,
                    .day = dayOf(buyer, now), .note = noteOf(bill), .addedBy = buyer.actor.name};
    if (supplier) {
        bill.supplierId = expense.supplierId = supplier->id;
        bill.supplierName = supplier->name;
        // The whole total is owed first and the payment is a separate entry: 1000 with 400 paid
        // books an expense of 1000 and a payment of 400, and paidAgainst says 400.
        bill.paidFrom = expense.accountId = QStringLiteral("pay");
        bill.dueAt = dueDate(now, supplier->termsDays);
        bill.paidAgainst = paid;
        if (total > 0)
            bill.expenseId = expense.id;
        if (paid > 0)
            bill.paidAt = now;
        ensureSupplier(tx, restaurantId, *supplier);
    } else {
        // The expense itself is the payment here. expenseId isn't set; isCost() finds the expense
        // by the derived id.
        bill.paidFrom = receipt.paidFrom;
        if (total > 0)
            bill.paidAt = now;
    }

    // With keepsRest everything that is missing stays on order. Without it the receiver gives up
    // what they knew of, but not what was added after they looked: with 10 ordered, 7 received and
    // the order raised to 12 meanwhile, that is 5 or 2.
    Purchase missing = bill;
    if (!receipt.keepsRest)
        missing.lines = addedSince;
    const auto rest = restOfOrder(missing);
    QList<StockLine> lines;
    // Items that didn't come or were deleted stay on the bill and in its total, but enter no stock
    // and aren't counted in inStock.
    for (const PurchaseLine &line : bill.lines)
        if (line.qty > 0 && !isDeletedItem(tx, restaurantId, line.itemId))
            lines.append({.itemId = line.itemId, .qty = line.qty, .unitCost = line.unitCost});
    // putPurchase runs before the function is called, as its id is what the entries inside are
    // tied to. Queued outside, they would no longer go with the bill.
    queueWith(tx, putPurchase(tx, restaurantId, bill), [&] {
        stockInLines(tx, restaurantId, lines, noteOf(bill), supplier ? std::optional(supplier->id) : std::nullopt, deliveryEntryId(bill.key, "stock"));
        if (total > 0)
            addExpense(tx, restaurantId, expense);
        if (supplier && paid > 0) {
            const QString numbered = after("Bill ", bill.billNo), note = numbered.isEmpty() ? QStringLiteral("Paid on delivery") : numbered;
            paySupplier(tx, restaurantId, supplier->id, receipt.paidFrom, paid, bill.key, note, deliveryEntryId(bill.key, "paid"));
        }
        if (rest)
            putPurchase(tx, restaurantId, *rest);
    });
    return {.purchase = bill, .hasRest = rest.has_value(), .inStock = lines.size(), .paid = paid};
}

std::optional<Purchase> restOfOrder(const Purchase &received)
{
    const QList<PurchaseLine> missing = received.missingLines();
    if (missing.isEmpty())
        return std::nullopt;
    // The number stays, so the rest of PO-7 reads "PO-7 rest". restOf names the first order also
    // for the rest of a rest: if B is the rest of A, what is missing from B points to A.
    return Purchase{.key = deliveryEntryId(received.key, "rest"), .createdAt = received.arrivedAt(), .supplierId = received.supplierId,
                    .supplierName = received.supplierName, .lines = missing, .note = received.note, .number = received.number,
                    .expectedAt = received.expectedAt, .sentAt = received.sentAt, .restOf = received.restOf.value_or(received.key)};
}

QString receivedMessage(const Received &received)
{
    return QStringLiteral("Received · %1 item%2 added to stock").arg(received.inStock).arg(QLatin1String(received.inStock == 1 ? "" : "s"))
        + (received.hasRest ? QStringLiteral(" · the rest stays on order") : QString());
}

// Changes the stock and the returned quantities; what the bill costs and what is owed stay as they
// were.
Purchase sendStockBack(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key, const QList<StockBack> &back)
{
    buyer.need("stock", "send stock back");
    Purchase bill = stored(tx, restaurantId, key);
    needReceived(bill);
    if (back.isEmpty())
        return bill;
    takeBack(bill, back);
    queueWith(tx, putPurchase(tx, restaurantId, bill), [&] { returnStock(tx, restaurantId, bill, back); });
    return bill;
}

// Needs both rights, as it cancels an expense and moves stock. Goods not named in `back` get no
// stock entry.
Purchase cancelSupplierBill(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key, const QList<StockBack> &back)
{
    buyer.need("stock", "cancel bills of suppliers");
    buyer.need("expenses", "cancel bills of suppliers");
    Purchase bill = stored(tx, restaurantId, key);
    needReceived(bill);
    const Expense owed = expenseOf(buyer, bill);
    needBooked(tx, restaurantId, owed);
    takeBack(bill, back);
    bill.status = PurchaseStatus::Cancelled;
    queueWith(tx, putPurchase(tx, restaurantId, bill), [&] {
        if (bill.expenseId)
            cancelExpense(tx, restaurantId, owed, buyer.actor.name);
        returnStock(tx, restaurantId, bill, back);
    });
    return bill;
}

Purchase changeBillAmount(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key, qint64 amount)
{
    buyer.need("stock", "change bills of suppliers");
    buyer.need("expenses", "change bills of suppliers");
    Purchase bill = stored(tx, restaurantId, key);
    needReceived(bill);
    if (!bill.onSupplierDues() || !bill.expenseId)
        throw ValidationException(QStringLiteral("The amount of this bill can’t be changed."));
    if (amount < bill.tax)
        throw ValidationException(QStringLiteral("The GST cannot be more than the bill."));
    // `shown` is the ledger's own expense. The one built from the bill stands in where the ledger
    // here has none, which needBooked allows for days before the first synced one.
    const Expense booked = expenseOf(buyer, bill), shown = expenseWith(tx, restaurantId, booked.id).value_or(booked);
    needBooked(tx, restaurantId, booked);
    bill.amount = amount;
    Expense edited = shown;                          // with the note and category that somebody may have given it
    // total() and not `amount`: with 0 entered, the bill falls back on its lines, and the ledger
    // must say the same.
    edited.amount = bill.total();
    edited.editedBy = buyer.actor.name;
    queueWith(tx, putPurchase(tx, restaurantId, bill), [&] { editExpense(tx, restaurantId, shown, edited); });
    return bill;
}

// Puts what changed between `shown` and `edited` on the expense as stored now, so a note written
// on another device survives a new amount entered here.
Expense changeExpense(Tx &tx, const QString &restaurantId, const Buyer &buyer, const Expense &shown, const Expense &edited)
{
    buyer.need("expenses", "change expenses");
    Expense next = expenseWith(tx, restaurantId, shown.id).value_or(shown);
    const Expense before = next;
    takeChanges(next, shown, edited, &Expense::category, &Expense::amount, &Expense::accountId, &Expense::paidAt, &Expense::day, &Expense::note);
    next.editedBy = buyer.actor.name;
    const auto change = [&] { editExpense(tx, restaurantId, before, next); };
    auto bill = billOf(tx, restaurantId, before);
    if (!bill) {
        change();
        return next;
    }
    if (next.amount < bill->tax)
        throw ValidationException(QStringLiteral("The GST cannot be more than the bill."));
    // An amount of 0 on the bill means that the lines decide; it is left so unless the total
    // really changes.
    if (next.amount != bill->total())
        bill->amount = next.amount;
    if (next.accountId != bill->paidFrom) {
        if (bill->paidAgainst > 0)                   // it would be paid twice
            throw ValidationException(QStringLiteral("Something was paid or taken off this bill already. Reverse that in the supplier’s statement first."));
        bill->paidFrom = next.accountId;
        bill->paidAt = next.paidAt;
    }
    queueWith(tx, putPurchase(tx, restaurantId, *bill), change);
    return next;
}

// Gives false and changes nothing if the expense was cancelled already. Otherwise its role
// decides: a late payment leaves the bill received but unpaid, the cost of a bill cancels the bill
// too, and an expense without a bill is cancelled alone.
bool withdrawExpense(Tx &tx, const QString &restaurantId, const Buyer &buyer, const Expense &shown,
                     const QList<StockBack> &back)
{
    buyer.need("expenses", "cancel expenses");
    if (!back.isEmpty())
        buyer.need("stock", "send stock back");
    if (expenseWith(tx, restaurantId, shown.id).value_or(shown).cancelled)
        return false;
    const auto cancel = [&] { cancelExpense(tx, restaurantId, shown, buyer.actor.name); };
    auto bill = billOf(tx, restaurantId, shown);
    if (bill && bill->latePayment() == shown.id) {   // it is to be paid as before
        // Empty and not null: legacyUnpaid() asks for just that, so that payOldBill accepts the
        // bill again. unpaidAgain makes the next payment's id a new one.
        bill->paidFrom = QString();
        bill->paidAt.reset();
        bill->unpaidAgain = shown.id;
        queueWith(tx, putPurchase(tx, restaurantId, *bill), cancel);
    } else if (bill) {
        takeBack(*bill, back);
        bill->status = PurchaseStatus::Cancelled;
        queueWith(tx, putPurchase(tx, restaurantId, *bill), [&] {
            cancel();
            returnStock(tx, restaurantId, *bill, back);
        });
    } else {
        cancel();
    }
    return true;
}

Purchase payOldBill(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key, const QString &accountId)
{
    buyer.need("expenses", "pay suppliers");
    Purchase bill = stored(tx, restaurantId, key);
    if (!bill.legacyUnpaid())
        throw ValidationException(QStringLiteral("This bill was paid already."));
    const qint64 now = tx.clock().milliseconds();
    bill.paidFrom = accountId;
    bill.paidAt = now;
    queueWith(tx, putPurchase(tx, restaurantId, bill), [&] {
        // latePayment() gives the id by which billOf finds this bill again when the expense is
        // edited or cancelled.
        addExpense(tx, restaurantId, {.id = bill.latePayment(), .category = QStringLiteral("raw"), .amount = bill.total(), .accountId = accountId,
                                      .paidAt = now, .day = dayOf(buyer, now), .note = "Supplier bill · " + bill.title() + after(" · ", bill.billNo),
                                      .addedBy = buyer.actor.name});
    });
    return bill;
}

QList<MoneyAccount> supplierPayingAccounts(const ById<MoneyAccount> &accounts)
{
    QList<MoneyAccount> paying = accountList(accounts);
    paying.removeIf([](const MoneyAccount &account) {
        return account.archived || account.kind == AccountKind::Credit || account.kind == AccountKind::Card || account.kind == AccountKind::Rider;
    });
    return paying;
}

// Narrower than supplierPayingAccounts, which still offers the accounts of the restaurant's
// delivery platforms.
QList<MoneyAccount> payingAccounts(const Restaurant &restaurant, const ById<MoneyAccount> &accounts)
{
    QList<MoneyAccount> paying = supplierPayingAccounts(accounts);
    const std::vector<DeliveryPlatform> platforms = platformsOf(restaurant);
    paying.removeIf([&](const MoneyAccount &account) {
        return std::ranges::any_of(platforms, [&](const DeliveryPlatform &platform) { return platform.accountId == account.id; });
    });
    return paying;
}
