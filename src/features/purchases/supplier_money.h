#pragma once
// The account of a supplier: payments with the tax that is held back from them, debit notes, and what else changes what is owed.
#include "features/purchases/purchase_commands.h"

struct MoneyTxn;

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

qint64 supplierTxnOwed(const MoneyTxn &entry);       // above 0 more is owed to them
QString supplierTxnTitle(const MoneyTxn &entry, const ById<MoneyAccount> &accounts);   // "Paid from HDFC current"
