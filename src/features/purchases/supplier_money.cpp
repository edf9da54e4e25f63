/*
 * Books money between the restaurant and a supplier, undoes such entries and puts them into words.
 * recordSupplierMoney checks the right and the amount, ensures the supplier and lets book() write
 * the ledger entries, raising the bill's paid amount where there is a bill; reverseSupplierEntry
 * lowers it again. One sign runs through all of it: a balance or supplierTxnOwed above 0 is owed
 * to the supplier, below 0 it is an advance or something taken off the dues. For a bill that is
 * cancelled, debitNotesOn gathers the notes to reverse and DebitNotes::told words what stays.
 */
#include "features/purchases/supplier_money.h"
#include "core/db/outbox.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/data/records.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include <algorithm>

using enum SupplierMoneyMode;

namespace {

void check(const SupplierMoney &money, qint64 balance, const QString &symbol)
{
    if (money.amount < 1)
        throw ValidationException(QStringLiteral("Enter an amount above 0"));
    // A balance below 0 is an advance: at -30000 a refund may be at most 30000. At 0 or above the
    // limit is 0, which refuses any refund.
    if (const qint64 advance = std::max(0LL, -balance); money.mode == Refund && money.amount > advance)
        throw ValidationException("At most the advance, " + formatPaise(advance, symbol));
    // What leaves the account is amount - tds, so the tax must stay below the amount or nothing
    // would be paid out.
    if (money.mode == Pay && (money.tds < 0 || (money.tds > 0 && money.tds >= money.amount)))
        throw ValidationException(QStringLiteral("The TDS must be less than the amount"));
}

void book(Tx &tx, const QString &restaurantId, const SupplierMoney &money, const std::optional<Purchase> &bill)
{
    const QString id = money.supplier.id, typed = money.note.trimmed();
    switch (money.mode) {
    case Refund: return refundFromSupplier(tx, restaurantId, id, money.accountId, money.amount, typed);
    case AddDues: return adjustSupplier(tx, restaurantId, id, money.amount, typed);
    // A debit note lowers what is owed, hence the minus. It carries the bill's key, by which
    // debitNotesOn finds it later.
    case DebitNote: return adjustSupplier(tx, restaurantId, id, -money.amount, typed.isEmpty() ? QStringLiteral("Debit note") : typed, money.billKey);
    case Pay: break;
    }
    const QString billNo = bill ? bill->billNo.value_or(QString()) : QString(), note = typed.isEmpty() && !billNo.isEmpty() ? "Bill " + billNo : typed;
    // One payment becomes up to two entries: of 10000 with 200 tax, 9800 goes through the account
    // and 200 is held back. Both carry the bill's key.
    paySupplier(tx, restaurantId, id, money.accountId, money.amount - money.tds, money.billKey, note);
    if (money.tds > 0)
        holdTds(tx, restaurantId, id, money.tds, money.billKey, note.isEmpty() ? QStringLiteral("TDS") : QStringLiteral("TDS · ") + note);
}

}

Supplier recordSupplierMoney(Tx &tx, const QString &restaurantId, const Buyer &buyer, const SupplierMoney &money)
{
    const bool isPaying = money.mode == Pay || money.mode == DebitNote;
    buyer.need(isPaying ? "expenses" : "accounts", isPaying ? "pay suppliers" : "change what is owed to suppliers");
    // The stored balance goes before the one in the request, which may be out of date. The latter
    // serves for a supplier without a record.
    const auto known = recordWith<Supplier>(tx, restaurantId, money.supplier.id);
    check(money, known ? known->balance : money.supplier.balance, currencySymbol(buyer.restaurant.currencyCode()));
    ensureSupplier(tx, restaurantId, money.supplier);
    // AddDues and Refund leave bills alone even when a key is given. Where the key finds no
    // purchase, the money is still booked.
    auto bill = isPaying && money.billKey ? purchaseNow(tx, restaurantId, *money.billKey) : std::nullopt;
    if (!bill) {
        book(tx, restaurantId, money, bill);
    } else {
        if (!bill->onSupplierDues())
            throw ValidationException(QStringLiteral("This bill was cancelled."));
        // The whole amount counts, tax included, but not beyond the bill: with 400 paid of 500,
        // another 200 gives 500, while book() still enters the full 200 for the supplier.
        bill->paidAgainst = std::clamp(bill->paidAgainst + money.amount, 0LL, bill->total());
        bill->paidAt = tx.clock().milliseconds();
        queueWith(tx, putPurchase(tx, restaurantId, *bill), [&] { book(tx, restaurantId, money, bill); });
    }
    // Read again, since the booking changes the balance that was loaded above.
    return *recordWith<Supplier>(tx, restaurantId, money.supplier.id);
}

bool reverseSupplierEntry(Tx &tx, const QString &restaurantId, const Buyer &buyer, const MoneyTxn &entry)
{
    const QString reversal = reverse(tx, restaurantId, buyer.restaurant, entry);
    // Above 0 for what took something off the dues, such as a payment or debit note. Entries that
    // added to them had paid nothing on a bill and leave it as it is.
    const qint64 paid = -supplierTxnOwed(entry);
    auto bill = entry.ref ? purchaseNow(tx, restaurantId, *entry.ref) : std::nullopt;
    if (!bill || paid <= 0)
        return true;
    bill->paidAgainst = std::clamp(bill->paidAgainst - paid, 0LL, bill->total());
    queueWith(tx, reversal, [&] { putPurchase(tx, restaurantId, *bill); });      // another device may have reversed it already
    return true;
}

bool isSupplierPayment(const MoneyTxn &entry)
{
    // Held tax is a Transfer that lowers the dues too, so its line on "tds" is what tells it from
    // the payment.
    return entry.type == TxnType::Transfer && supplierTxnOwed(entry) < 0 && entry.amountFor(QStringLiteral("tds")) == 0;
}

[[clang::coro_wrapper]] Task<EntryBeside> tdsHeldWith(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, MoneyTxn payment, QList<MoneyTxn> shown)
{
    const auto isTds = [](const MoneyTxn &entry) { return entry.amountFor(QStringLiteral("tds")) < 0; };
    return entryBeside(std::move(data), &RestaurantDataRepository::supplierTxns, std::move(restaurantId), *payment.supplierId, payment.at, isTds, std::move(shown));
}

QString DebitNotes::told(qint64 owed) const
{
    if (mayStay)
        return QStringLiteral(". A debit note for this bill stays: reverse it in the supplier's statement.");
    if (paid.isEmpty())
        return {};
    return ". The " + paid + (owed < 0 ? QStringLiteral(" paid for it is an advance with the supplier now.") : QStringLiteral(" paid for it counts towards what you still owe them."));
}

qint64 owedTo(Tx &tx, const QString &restaurantId, const std::optional<QString> &supplierId)
{
    const auto supplier = recordWith<Supplier>(tx, restaurantId, supplierId.value_or(QString()));
    return supplier ? supplier->balance : 0;
}

// The parameters are taken by value because the coroutine may outlive the caller's variables while
// it waits; references could dangle after co_await.
Task<DebitNotes> debitNotesOn(std::shared_ptr<RestaurantDataRepository> data, Restaurant restaurant, Purchase bill)
{
    if (!bill.supplierId || !bill.onSupplierDues())
        co_return {};
    constexpr qint64 day = 24 * 60 * 60 * 1000;      // clocks differ
    auto notes = co_await entriesBetween(data, &RestaurantDataRepository::supplierTxns, restaurant.id, *bill.supplierId, bill.arrivedAt() - day,
                                         std::numeric_limits<qint64>::max() - 1);
    // Without the entries a debit note can't be told from a payment, so anything paid on the bill
    // counts as a possible note.
    if (!notes)
        co_return {.mayStay = bill.paidAgainst > 0};
    notes->removeIf([&](const MoneyTxn &entry) { return entry.ref != bill.key || entry.type != TxnType::MoneyIn || !entry.canReverse(); });
    qint64 paid = bill.paidAgainst;
    // A debit note is part of paidAgainst but isn't money. Its owed value is negative, so adding
    // it takes it off: 80000 paid with a note of 30000 leaves 50000.
    for (const MoneyTxn &note : *notes)
        paid += supplierTxnOwed(note);
    const QString text = paid > 0 ? formatPaise(paid, currencySymbol(restaurant.currencyCode())) : QString();
    // No entries are given here, so withdrawing() has none to reverse, and mayStay makes told()
    // say that a note remains.
    if (!restaurant.canSeeAccounts())
        co_return {.mayStay = !notes->isEmpty(), .paid = text};
    co_return {.entries = *notes, .paid = text};
}

qint64 supplierTxnOwed(const MoneyTxn &entry)
{
    return -entry.amountFor(QStringLiteral("pay"));
}

QString supplierTxnTitle(const MoneyTxn &entry, const ById<MoneyAccount> &accounts)
{
    // The first line that isn't on "pay" names the other side of the entry. If its account isn't
    // known, "Cash" or the bare id has to do.
    const auto other = std::ranges::find_if(entry.lines, [](const MoneyLine &line) { return line.accountId != u"pay"; });
    const QString id = other == entry.lines.end() ? QString() : other->accountId;
    const QList<MoneyAccount> known = accountList(accounts);
    const auto account = std::ranges::find(known, id, &MoneyAccount::id);
    const QString name = account != known.end() ? account->name : id == u"cash" ? QStringLiteral("Cash") : id;
    switch (entry.type) {
    case TxnType::Open: return QStringLiteral("Opening balance");
    case TxnType::Expense: return QStringLiteral("Bill");
    case TxnType::MoneyIn: return QStringLiteral("Debit note");
    case TxnType::MoneyOut: return QStringLiteral("Added to dues");
    case TxnType::Reversal: return entry.note && !entry.note->isEmpty() ? *entry.note : QStringLiteral("Reversal");
    case TxnType::Transfer:
        // Refunds, payments and held tax are Transfers alike: the sign parts refunds from the
        // rest, then the account "tds" parts held tax from payments.
        if (supplierTxnOwed(entry) >= 0)
            return "Money back into " + name;
        return id == u"tds" ? QStringLiteral("TDS held back") : "Paid from " + name;
    default: return txnTypeLabel(entry.type);
    }
}
