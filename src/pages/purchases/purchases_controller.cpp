/*
 * Backs the page that lists purchases and suppliers, with the sums and counts above them. start()
 * follows the live records, and update() works out both lists and their figures from these in one
 * go; the text getters then read the results. setView() and reached() change which purchases show
 * and how many, and call update() to apply it. Money owed is kept in two separate sums: the
 * balances on suppliers' accounts, and the older bills that legacyUnpaid() picks out.
 */
#include "pages/purchases/purchases_controller.h"
#include "core/clock.h"
#include "core/initials.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/money/account_sums.h"
#include "features/purchases/purchase_board.h"
#include "features/purchases/purchase_texts.h"
#include "pages/dialogs/links.h"
#include <QUrl>

namespace {

// Fits words that take a plain "s": 1 gives "1 item", while 0 gives "0 items".
QString counted(qsizetype count, const char *what)
{
    return QString::number(count) + ' ' + QLatin1String(what) + QLatin1String(count == 1 ? "" : "s");
}

// Empty parts are dropped first, so callers may pass them freely: "PO-18", an empty text and "Bill
// 7" give "PO-18 · Bill 7".
QString joined(QStringList parts)
{
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

}

QString PurchaseRow::initials() const
{
    return initialsOf(title);
}

QString SupplierDuesRow::initials() const
{
    return initialsOf(name);
}

void PurchasesController::start()
{
    followRestaurant();
    // A bill can become overdue by the passing of time alone, without any change in the records.
    followMinutes();
    follow(m_purchases, purchasesProvider(providers(), m_restaurantId));
    follow(m_storedSuppliers, suppliersProvider(providers(), m_restaurantId));
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
}

void PurchasesController::setView(const QString &view)
{
    m_view = view;
    // Another view starts again with a short list, however far the last one had been scrolled.
    m_most = atOnce;
    update();
}

void PurchasesController::reached()
{
    // Fewer rows than the limit means that all of them show already, so raising it would bring
    // nothing.
    if (m_purchaseRows.rows().size() < m_most)
        return;
    m_most += atOnce;
    update();
}

void PurchasesController::call(const QString &phone)
{
    openOrSay(this, QUrl("tel:" + phone));
}

// Under "toPay" just the older unpaid bills count as purchases; what is owed on accounts shows in
// the suppliers' rows. A view with another name has no purchases at all.
bool PurchasesController::isInView(const Purchase &purchase) const
{
    return m_view == u"orders" ? purchase.isOpen() : m_view == u"toPay" ? purchase.legacyUnpaid() : m_view == u"received" && purchase.isReceived();
}

// left is what remains to pay of this bill on its supplier's account, and 0 if it is not open
// there. An older bill is owed without it, hence the second test.
PurchaseRow PurchasesController::rowOf(const Purchase &purchase, qint64 left, qint64 now) const
{
    const QString date = shortDate(purchase.arrivedAt()), bill = purchase.billNo.value_or(QString());
    const bool owed = left > 0 || purchase.legacyUnpaid();
    QStringList detail{purchase.poLabel(), date, bill.isEmpty() ? QString() : "Bill " + bill};
    if (purchase.isOpen())
        detail << (purchase.expectedAt ? "due in " + shortDate(*purchase.expectedAt) : QString()) << (purchase.sentAt ? QStringLiteral("sent") : QString());
    // Said of a bill that is paid in part: 200 left of 500 is shown, but 500 left of 500 would
    // just repeat the total.
    if (left > 0 && left < purchase.total())
        detail << money(left) + " left";
    // The tag has room for one word, and on an owed bill that is "Overdue" or "To pay", so the
    // shortfall moves into the detail.
    if (owed && purchase.hasShortfall())
        detail << QStringLiteral("Short");
    return {.id = purchase.key, .title = purchase.title(), .state = purchaseStatusLabel(purchase.status), .summary = purchaseLinesText(purchase), .date = date, .bill = bill,
            .total = purchase.total() > 0 ? money(purchase.total()) : QString(), .items = counted(purchase.lines.size(), "item"), .detail = joined(detail),
            .tag = owed ? purchase.isOverdue(now) ? QStringLiteral("Overdue") : QStringLiteral("To pay") : purchase.hasShortfall() ? QStringLiteral("Short") : QString(),
            .toPay = purchase.legacyUnpaid(), .owed = owed};
}

// The sign of the balance tells who owes: 500 reads as 500 "to pay", -500 as 500 "advance", and
// zero shows neither amount nor word.
SupplierDuesRow PurchasesController::rowOf(const SupplierWithDues &of, qint64 now) const
{
    const auto &[supplier, dues] = of;
    const QString phone = supplier.phone.value_or(QString()), gstin = supplier.gstin.value_or(QString());
    const bool late = dues.overdue(now) > 0;
    return {.id = supplier.id, .name = supplier.name, .phone = phone, .contact = joined({phone, gstin.isEmpty() ? QString() : "GSTIN " + gstin}),
            .terms = joined({phone, termsLabel(supplier), dues.bills.isEmpty() ? QString() : counted(dues.bills.size(), "open bill")}),
            .amount = supplier.balance != 0 ? money(std::abs(supplier.balance)) : QString(),
            .under = supplier.balance < 0 ? QStringLiteral("advance") : supplier.balance > 0 ? QStringLiteral("to pay") : QString(),
            .late = late, .ahead = supplier.balance < 0};
}

void PurchasesController::update()
{
    if (!restaurant())
        return RestaurantPage::update();
    // Read once, so that the sums, the tags and the sorting agree on what is overdue.
    const qint64 now = providers().get<Clock>()->milliseconds();
    m_suppliers = suppliersWithDues(*m_storedSuppliers, *restaurant(), *m_purchases);
    m_low = itemsToOrder(*m_items, *m_purchases);
    // More low items than items to order means that some of the low ones are left out of the order
    // list; lowTitle() then says "more".
    m_isLowOrdered = lowStockItems(*m_items).size() > m_low.size();

    QHash<QString, qint64> left;             // to pay, by bill
    m_owed = m_overdue = m_owedCount = 0;
    for (const auto &[supplier, dues] : m_suppliers) {
        // An advance with one supplier does not lessen the debt to another: balances of 300 and
        // -100 make 300, not 200.
        m_owed += std::max(0LL, supplier.balance);
        m_overdue += dues.overdue(now);
        m_owedCount += supplier.balance > 0;
        for (const OpenBill &open : dues.bills)
            left.insert(open.bill.key, open.left);
    }
    m_orderCount = m_oldBillCount = 0;
    m_oldBills = 0;
    std::vector<PurchaseRow> purchases;
    for (const Purchase &purchase : *m_purchases) {
        m_orderCount += purchase.isOpen();
        if (purchase.legacyUnpaid()) {
            ++m_oldBillCount;
            m_oldBills += purchase.total();
        }
        // The limit holds back rows but does not end the loop, because the counts above cover all
        // purchases. A bill that is not in left gives 0.
        if (isInView(purchase) && purchases.size() < m_most)
            purchases.push_back(rowOf(withSupplierNow(purchase, *m_storedSuppliers, *restaurant()), left.value(purchase.key), now));
    }
    m_purchaseRows.show(std::move(purchases));

    QList<SupplierWithDues> shown = m_suppliers;
    if (m_view == u"toPay") {
        shown.removeIf([](const SupplierWithDues &one) { return one.supplier.balance <= 0; });
        // Sorted downwards: the largest overdue sum first, then the largest balance. The id keeps
        // equal ones from changing places between updates.
        std::ranges::sort(shown, std::greater(), [now](const SupplierWithDues &one) { return std::tuple(one.dues.overdue(now), one.supplier.balance, one.supplier.id); });
    }
    std::vector<SupplierDuesRow> suppliers;
    for (const SupplierWithDues &one : shown)
        suppliers.push_back(rowOf(one, now));
    m_supplierRows.show(std::move(suppliers));
    RestaurantPage::update();
}

QString PurchasesController::emptyTitle() const
{
    return m_view == u"orders"   ? QStringLiteral("No open purchase orders")
         : m_view == u"toPay"    ? QStringLiteral("Nothing to pay")
         : m_view == u"received" ? QStringLiteral("No supplier bills yet")
                                 : QStringLiteral("No suppliers yet");
}

QString PurchasesController::whyEmpty() const
{
    return m_view == u"orders"  ? QStringLiteral("No open purchase orders. Make one from your low-stock items and send it to the supplier on WhatsApp.")
         : m_view == u"toPay"   ? QStringLiteral("No supplier bills waiting to be paid.")
                                : QStringLiteral("Supplier bills you receive show here. Receiving adds the items to stock.");
}

QString PurchasesController::whyNobody() const
{
    return m_view == u"toPay" ? QStringLiteral("Nothing owed to suppliers.")
                              : QStringLiteral("Add the people you buy from. Bills you do not pay at once are kept on their account until you pay them.");
}

// Empty when nothing is due, and not a zero amount.
QString PurchasesController::tdsDue() const
{
    const qint64 due = tdsDueOf(*m_accounts);
    return due > 0 ? money(due) : QString();
}

QString PurchasesController::lowTitle() const
{
    // With 8 items low and 5 of them still to order this reads "5 more items are low"; with all 8
    // to order, "8 items are low".
    return QString::number(m_low.size()) + (m_isLowOrdered ? " more" : "") + (m_low.size() == 1 ? " item is low" : " items are low");
}

QString PurchasesController::lowNames() const
{
    return firstNames(m_low);
}

TILLORA_QML_TYPE("Tillora.Pages", PurchasesController)
#include "moc_purchases_controller.cpp"
