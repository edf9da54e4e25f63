#pragma once
// All that a file for the accountant needs besides the period's bills. It is read in one transaction with them, and then
// handed to a worker: nothing in it changes any more.
#include "core/countries/indian_states.h"
#include "features/billing/bill_models.h"
#include "features/data/customer.h"
#include "features/data/expense.h"
#include "features/data/money_models.h"
#include "features/data/supplier.h"
#include "features/menu/menu_models.h"
#include "features/money/expense_categories.h"
#include "features/purchases/purchase.h"
#include "features/reports/report_period.h"
#include <QDateTime>

inline const QString restaurantService = QStringLiteral("996331");   // the SAC of dishes that have no code of their own

struct ExportContext {
    QString restaurant;
    DayRange range = {};
    std::optional<IndianState> state = {};               // the place of supply
    QString gstin = {}, address = {}, phone = {}, fssai = {};
    QString currency = QStringLiteral("₹");
    std::optional<Menu> menu = {};
    ById<Customer> customers = {};
    QMap<QString, QString> accountNames = {};
    QMap<QString, AccountKind> accountKinds = {};
    QMap<QString, QString> accountMarks = {};            // the last digits or the UPI id, of those that have them
    QSet<QString> deletedAccounts = {};
    int dayStartMinutes = 0;
    QList<Expense> expenses = {};
    QList<ExpenseCategory> categories = {};
    QDateTime generated = {};
    QString site = {};                                   // our own, for those who see the file
    QList<Purchase> purchases = {};                      // these three only for Tally, and only when asked for
    ById<Supplier> suppliers = {};
    std::optional<QList<MoneyTxn>> supplierLedger = {};  // of the accounts "pay" and "tds"; nothing when it couldn't be read
    QStringList missing = {};                            // a sentence for each thing that couldn't be read or fetched: that ledger, too. They are
                                                         // said in the file, and on the screen once it is saved

    QString money(qint64 paise) const;                   // "₹12,34,567.89"
    QString account(const QString &id) const;
    QString period() const { return rangeDatesText(range); }
    QString generatedText() const;                       // "05/03/2026 21:40"

    // What a bill is to the tax office. Only the GSTIN of a saved customer makes a sale to a business of it.
    std::optional<QString> gstinOf(const Bill &bill) const;
    QString hsnOf(const BillLine &line) const;
};

bool isTaxedByPlatform(const Bill &bill);                // the app that brought it pays its GST, under Section 9(5)
inline qint64 cgstOf(qint64 tax) { return tax / 2; }
inline qint64 sgstOf(qint64 tax) { return tax - tax / 2; }
