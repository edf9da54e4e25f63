#pragma once
// The account of a supplier: payments with the tax that is held back from them, debit notes, and what else changes what is owed.
#include "features/purchases/purchase_commands.h"
#include "features/data/money_models.h"

enum class SupplierMoneyMode { Pay, DebitNote, AddDues, Refund };

struct SupplierMoney {
    Supplier supplier;
    SupplierMoneyMode mode = SupplierMoneyMode::Pay;
    qint64 amount = 0, tds = 0;                      // the tax is part of the amount
    QString accountId = QStringLiteral("cash");      // where money moves
    std::optional<QString> billKey = {};             // the purchase that it is about
    QString note = {};
};
// Gives the supplier as they stand after it. Throws ValidationException where the amount makes no sense.
Supplier recordSupplierMoney(Tx &tx, const Clock &clock, const QString &restaurantId, const Buyer &buyer, const SupplierMoney &money);

// Undoes an entry, and what it had paid on a bill.
bool reverseSupplierEntry(Tx &tx, const Clock &clock, const QString &restaurantId, const Buyer &buyer, const MoneyTxn &entry);

// The debit notes about a bill, which go with it when it is cancelled.
struct DebitNotes {
    QList<MoneyTxn> entries = {};
    bool mayStay = false;                            // without the internet, or the right to undo them
    QString advance = {};                            // what was paid for the bill, "₹500"
    QString told() const;                            // of what stays; else empty
};
Task<DebitNotes> debitNotesOn(std::shared_ptr<RestaurantDataRepository> data, Restaurant restaurant, Purchase bill);

// This command on the bill, and their end:  changePurchases(providers, restaurantId, withdrawing(notes, cancelSupplierBill), buyer, key, back)
template <class Command>
auto withdrawing(const DebitNotes &notes, Command command)
{
    return [notes, command](Tx &tx, const Clock &clock, const QString &restaurantId, const Buyer &buyer, const auto &...arguments) {
        const auto result = command(tx, clock, restaurantId, buyer, arguments...);
        for (const MoneyTxn &note : notes.entries)
            reverseSupplierEntry(tx, clock, restaurantId, buyer, note);
        return result;
    };
}

qint64 supplierTxnOwed(const MoneyTxn &entry);       // above 0 more is owed to them
QString supplierTxnTitle(const MoneyTxn &entry, const ById<MoneyAccount> &accounts);   // "Paid from HDFC current"
