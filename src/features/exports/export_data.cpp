/*
 * Reads what one export needs inside the caller's transaction and names the resulting file.
 * exportData fills the context with the restaurant's details, accounts and expenses first, then
 * adds bills and purchases only where the wish asks for them. Days whose bills are absent don't
 * stop the export: they become a sentence in the context's missing list. The name helpers need no
 * database and can be called on their own.
 */
#include "features/exports/export_data.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/account/restaurant_profile.h"
#include "features/data/live_records.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/orders/many_bills.h"
#include "features/orders/older_days.h"
#include "features/purchases/purchase_board.h"
#include "features/purchases/suppliers.h"
#include <QRegularExpression>
#include <QTextBoundaryFinder>
#include <algorithm>

namespace {

// "01/03/2026 – 04/03/2026, 09/03/2026"
QString datesText(const QList<int> &days)
{
    QStringList texts;
    // Each round takes one unbroken stretch, so the days must come in ascending order. For 1, 2,
    // 3, 4 and 9 March, next stops at index 4 and the first text covers 1 to 4; the second covers
    // 9 alone. Dates are compared, not the numbers, so 20260331 and 20260401 are neighbours too.
    for (qsizetype first = 0, next = 0; first < days.size(); first = next) {
        for (next = first + 1; next < days.size() && dayDate(days[next - 1]).addDays(1) == dayDate(days[next]);)
            ++next;
        texts << rangeDatesText({days[first], days[next - 1]});
    }
    return texts.join(QStringLiteral(", "));
}

}

QString notFetchedText(const QList<int> &days)
{
    return "The bills of " + datesText(days) + " could not be fetched.";
}

QString shortenedName(const QString &name)
{
    // Leaves 105 of the 255 bytes for the title, the dates and the ending. A plain cut by bytes or
    // characters could part a vowel sign from its consonant, so the name ends at the last whole
    // letter that fits: with letters of three bytes each, after the 50th.
    constexpr qsizetype mostBytes = 150;
    QTextBoundaryFinder letters(QTextBoundaryFinder::Grapheme, name);
    qsizetype end = 0;
    for (qsizetype next = letters.toNextBoundary(); next >= 0 && name.left(next).toUtf8().size() <= mostBytes; next = letters.toNextBoundary())
        end = next;
    return name.left(end);
}

// Cancelled bills are saved ones too, so they are in this count.
qint64 savedBillCount(const QList<Bill> &bills)
{
    return std::ranges::count_if(bills, [](const Bill &bill) { return bill.status != BillStatus::Open; });
}

QString exportFileName(const ExportWish &wish)
{
    static const QRegularExpression notInNames(QStringLiteral("[\\\\/:*?\"<>|[:cntrl:]]"));
    const QString dates = wish.range.isDay() ? QString::number(wish.range.from) : QStringLiteral("%1-%2").arg(wish.range.from).arg(wish.range.to);
    const QString ending = wish.format == ReportFormat::Excel ? "xlsx" : wish.format == ReportFormat::Pdf ? "pdf" : "xml";
    // Only the restaurant's name is shortened, so the kind and the dates stay readable however
    // long it is.
    QString name = shortenedName(wish.restaurant.name) + ' ' + infoOf(wish.kind).title + ' ' + dates;
    // Forbidden characters become spaces and simplified() then joins the gaps: "A / B" gives "A
    // B". The ending is added last, so none of this touches it.
    return name.replace(notInNames, QStringLiteral(" ")).simplified() + '.' + ending;
}

ExportData exportData(Tx &tx, const ExportWish &wish)
{
    const Restaurant &restaurant = wish.restaurant;
    const RestaurantProfile profile = RestaurantProfile::of(restaurant);
    // An unknown or unset code leaves the state empty, and with it the place of supply.
    const IndianState *state = indianStateByCode(restaurant.state.value_or(QString()));
    ExportData data{.bills = {},
                    .context = {.restaurant = restaurant.name,
                                .range = wish.range,
                                .state = state ? std::optional(*state) : std::nullopt,
                                .gstin = profile.gstin.value_or(QString()),
                                .address = profile.address.value_or(QString()),
                                .phone = profile.phone.value_or(QString()),
                                .fssai = profile.fssai.value_or(QString()),
                                .currency = currencySymbol(restaurant.currencyCode()),
                                .menu = Menu::fromJson(storedMenu(tx, restaurant.id)),
                                .customers = allRecords<Customer>(tx, restaurant.id),
                                .expenses = expensesNow(tx, restaurant.id),
                                .categories = expenseCategories(restaurant.settings),
                                .generated = tx.clock().now()}};
    ExportContext &context = data.context;
    context.dayStartMinutes = restaurant.dayStartMinutes();
    const auto accounts = allRecords<MoneyAccount>(tx, restaurant.id);
    // Where an id comes more than once, the later entry sets the name and kind. A mark or a
    // deletion found earlier stays, as nothing here removes it.
    for (const MoneyAccount &account : accounts.all() + accountList(accounts) + QList{supplierDuesAccount()}) {   // bills may name one that was deleted since
        context.accountNames[account.id] = account.name;
        context.accountKinds[account.id] = account.kind;
        if (const auto &mark = account.lastFour ? account.lastFour : account.handle)
            context.accountMarks[account.id] = *mark;
        if (account.deleted)
            context.deletedAccounts << account.id;
    }
    if (wish.hasBills()) {
        data.bills = billsOfDays(tx, restaurant.id, wish.range.from, wish.range.to);
        // Today follows the restaurant's own start of the day, the same one that is handed on in
        // the context.
        const int today = businessDay(tx.clock().now(), restaurant.dayStartMinutes());
        if (const QList<int> missing = missingDays(tx, restaurant.id, daysIn(wish.range), today); !missing.isEmpty())
            context.missing << notFetchedText(missing);
    }
    // Outside this block the ledger stays unset, so a reader must ask for purchases before it
    // takes an unset ledger as one that failed.
    if (wish.hasPurchases()) {
        context.purchases = purchasesNow(tx, restaurant.id);
        for (const Supplier &supplier : supplierList(allRecords<Supplier>(tx, restaurant.id), restaurant, true))
            context.suppliers.add(supplier);
        context.supplierLedger = pendingTxnsNow(tx, restaurant.id);
    }
    return data;
}
