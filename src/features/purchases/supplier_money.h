#pragma once
// The account of a supplier: payments with the tax that is held back from them, debit notes, and what else changes what is owed.
#include "features/purchases/purchase_commands.h"
#include "features/data/money_models.h"
#include "features/money/ledger_search.h"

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
Supplier recordSupplierMoney(Tx &tx, const QString &restaurantId, const Buyer &buyer, const SupplierMoney &money);

// Undoes an entry, and what it had paid on a bill.
bool reverseSupplierEntry(Tx &tx, const QString &restaurantId, const Buyer &buyer, const MoneyTxn &entry);
bool isSupplierPayment(const MoneyTxn &entry);       // which tax may have been held back from
Task<EntryBeside> tdsHeldWith(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, MoneyTxn payment, QList<MoneyTxn> shown);

// The debit notes about a bill, which go with it when it is cancelled.
struct DebitNotes {
    QList<MoneyTxn> entries = {};
    bool mayStay = false;                            // without the internet, or the right to undo them
    QString paid = {};                               // for the bill, "₹500"
    QString told(qint64 owed) const;                 // of what stays, now that this is owed to the supplier; else empty
};
qint64 owedTo(Tx &tx, const QString &restaurantId, const std::optional<QString> &supplierId);
Task<DebitNotes> debitNotesOn(std::shared_ptr<RestaurantDataRepository> data, Restaurant restaurant, Purchase bill);

// This command on the bill, and their end. Gives what is owed to the supplier then:
//     changePurchases(providers, restaurantId, withdrawing(notes, supplierId, cancelSupplierBill), buyer, key, back)
template <class Command>
auto withdrawing(const DebitNotes &notes, const std::optional<QString> &supplierId, Command command)
{
    return [notes, supplierId, command](Tx &tx, const QString &restaurantId, const Buyer &buyer, const auto &...arguments) {
        command(tx, restaurantId, buyer, arguments...);
        for (const MoneyTxn &note : notes.entries)
            reverseSupplierEntry(tx, restaurantId, buyer, note);
        return owedTo(tx, restaurantId, supplierId);
    };
}

qint64 supplierTxnOwed(const MoneyTxn &entry);       // above 0 more is owed to them
QString supplierTxnTitle(const MoneyTxn &entry, const ById<MoneyAccount> &accounts);   // "Paid from HDFC current"
