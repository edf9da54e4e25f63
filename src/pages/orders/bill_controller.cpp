/*
 * Turns one stored bill and the records around it into the rows, labels and permissions that a QML
 * page binds to. start() subscribes to the restaurant's records and then, through followBill(), to
 * the bill itself; the getters work out their answers from these on each call and keep no results
 * of their own. They read through shown(), so they can be called before the bill has arrived.
 * Amounts stay in paise until a row is built, where money() makes text of them.
 */
#include "pages/orders/bill_controller.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/billing/billing_settings.h"
#include "features/billing/pay_links.h"
#include "features/data/live_records.h"
#include "features/loyalty/bill_loyalty.h"
#include "features/orders/bill_documents.h"
#include "features/selling/bill_booking.h"
#include "features/tables/running_tables.h"
#include "features/website/site_slug.h"
#include "pages/orders/bill_look.h"
#include "pages/orders/delivery_cards.h"

namespace {

// Either half may be missing: both give "time by name", and neither gives an empty string, which
// lastEdit() tests for.
QString whenAndWho(std::optional<qint64> at, const std::optional<Actor> &by)
{
    QStringList parts;
    if (at)
        parts << billDateTime(*at);
    if (by)
        parts << "by " + by->name;
    return parts.join(' ');
}

QVariantMap pair(const QString &label, const QString &value)
{
    return {{"label", label}, {"value", value}};
}

QVariantList rowsOf(const QList<std::pair<QString, QString>> &pairs)
{
    QVariantList rows;
    for (const auto &[label, value] : pairs)
        rows << pair(label, value);
    return rows;
}

}

// The bill comes last: an id set before the restaurant was known has only been stored by
// setBillId(), and followBill() picks it up here.
void BillController::start()
{
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_customers, customersProvider(providers(), m_restaurantId));
    follow(m_points, loyaltyProvider(providers(), m_restaurantId));
    follow(m_deliveries, deliveriesProvider(providers(), m_restaurantId));
    follow(m_site, siteSlugProvider(providers(), m_restaurantId));
    follow(m_tables, tablesProvider(providers(), m_restaurantId));
    follow(m_floor, floorProvider(providers(), m_restaurantId));
    followBill();
}

void BillController::setBillId(const QString &id)
{
    // exchange() stores the new id in any case and gives back the old one, so setting the same id
    // twice doesn't subscribe again. Without a restaurant there is nothing to look the bill up in
    // yet.
    if (std::exchange(m_billId, id) != id && !m_restaurantId.isEmpty())
        followBill();
}

void BillController::followBill()
{
    // An empty id has no provider. changed() goes out at once rather than when the bill arrives,
    // since billId itself is different by now and the page must read everything again.
    follow(m_bill, m_billId.isEmpty() ? nullptr : billProvider(providers(), m_restaurantId, m_billId));
    emit changed();
}

const Bill &BillController::shown() const
{
    // Static, because a reference to it is returned and has to outlive the call. Callers thus get
    // empty texts and lists rather than a null to check.
    static const Bill none{};
    return bill() ? *bill() : none;
}

// Works on the live tables and floor and returns a bill by value, so the stored one keeps its own
// seat. facts() uses it for the order text.
Bill BillController::seated() const
{
    return atItsTable(shown(), placesOfBills(*m_tables, *m_floor));
}

QString BillController::accountName(const QString &id) const
{
    return accountNameIn(*m_accounts, id);
}

QString BillController::status() const
{
    return stateOf(shown()).text;
}

int BillController::tone() const
{
    return tintOf(stateOf(shown()).tone);
}

QString BillController::edited() const
{
    // A count of 0 gives no text, 1 gives "Edited once" and 2 gives "Edited 2 times".
    const qint64 count = shown().editCount;
    return count < 1 ? QString() : count == 1 ? QStringLiteral("Edited once") : QStringLiteral("Edited %1 times").arg(count);
}

QString BillController::lastEdit() const
{
    const QString last = whenAndWho(shown().editedAt, shown().editedBy);
    // Tested first, or a bill without edits would show a lone "Last ".
    return last.isEmpty() ? last : "Last " + last;
}

QString BillController::cancelledBy() const
{
    return whenAndWho(shown().voidedAt, shown().voidedBy);
}

QVariantList BillController::facts() const
{
    // Both are needed: the restaurant is dereferenced below for its token prefix, and it may
    // arrive later than the bill.
    if (!bill() || !restaurant())
        return {};
    const Bill &bill = shown();
    QVariantList facts{pair(QStringLiteral("Date"), billDateTime(bill.createdAt)),
                       pair(QStringLiteral("Order"), billOrderText(seated(), BillingSettings::of(*restaurant()).tokenPrefix))};
    // People are compared by id, not by name. Whoever both served and billed gets one row, "Billed
    // by"; a captain is named when somebody else billed, or nobody has yet.
    if (bill.servedBy && (!bill.billedBy || bill.billedBy->id != bill.servedBy->id))
        facts << pair(QStringLiteral("Captain"), bill.servedBy->name);
    if (bill.billedBy)
        facts << pair(QStringLiteral("Billed by"), bill.billedBy->name);
    if (bill.customer) {
        QVariantMap customer = pair(QStringLiteral("Customer"), bill.customer->name);
        // The row leads on only if the customer has an id to open and this person may see
        // customers. Other rows lack the key altogether.
        customer["leads"] = !bill.customer->id.isEmpty() && can("customers");
        facts << customer;
    }
    if (bill.note)
        facts << pair(QStringLiteral("Note"), *bill.note);
    return facts;
}

QVariantList BillController::lines() const
{
    QVariantList lines;
    for (const BillLine &line : shown().lines)
        lines << QVariantMap{{"name", line.name}, {"detail", lineDetail(line, money(line.price))}, {"note", line.note.value_or(QString())}, {"amount", money(line.amount())}};
    return lines;
}

QVariantList BillController::sums() const
{
    if (!bill() || !restaurant())
        return {};
    const auto amount = [this](qint64 paise) { return money(paise); };
    QVariantList sums;
    for (const BillSum &row : billSums(shown(), *restaurant(), amount, amount))
        sums << QVariantMap{{"label", row.label}, {"value", row.value}, {"strong", row.isTotal}};
    return sums;
}

Payments BillController::paidAlready() const
{
    // Money on the delivery counts only while the bill is unpaid. After that the bill has payments
    // of its own, and payments() would otherwise list both.
    const Delivery *delivery = isUnpaid() ? m_deliveries->find(m_billId) : nullptr;
    return delivery ? delivery->paidSoFar() : Payments();
}

QString BillController::due() const
{
    return money(leftToPay(shown(), paidAlready()));
}

QVariantList BillController::payments() const
{
    // Rows come in a fixed order: what came in ahead, what is left after it, the bill's own
    // payments, then cash and change. "Left to pay" appears only if something did come in ahead.
    QVariantList rows;
    for (const Payment &payment : paidAlready())
        rows << pair(accountName(payment.account), money(payment.amount));
    if (!rows.isEmpty())
        rows << pair(QStringLiteral("Left to pay"), due());
    for (const auto &[label, paise] : paymentRows(shown(), [this](const QString &id) { return accountName(id); }))
        rows << pair(label, money(paise));
    // Relies on changeGiven() having a value only when cashReceived is set, since that is
    // dereferenced without a check.
    if (const auto change = changeGiven(shown()))
        rows << pair(QStringLiteral("Cash received"), money(*shown().cashReceived)) << pair(QStringLiteral("Change"), money(*change));
    return rows;
}

QVariantList BillController::paidOnline() const
{
    QVariantList rows;
    for (const OnlinePayment &payment : shown().onlinePayments)
        rows << cardRow("Paid online · " + gatewayName(payment.provider), money(payment.amount), payment.id, Tint::Success);
    return rows;
}

// Does the work for both loyalty() and customerNow(), which each take one half of the result.
// Without a restaurant or a customer on the bill both halves are empty; a customer who has no
// record here counts with an advance of 0.
static BillLoyalty loyaltyOf(const Bill &bill, const Restaurant *restaurant, const LoyaltyBoard &points, const ById<Customer> &customers, const PaiseText &money)
{
    if (!restaurant || !bill.customer)
        return {};
    const Customer *customer = customers.find(bill.customer->id);
    return billLoyalty(bill, LoyaltySettings::of(*restaurant), points.value(bill.customer->id).points, customer ? customer->advance() : 0, money);
}

QVariantList BillController::loyalty() const
{
    return rowsOf(loyaltyOf(shown(), restaurant(), *m_points, *m_customers, [this](qint64 paise) { return money(paise); }).ofBill);
}

QVariantList BillController::customerNow() const
{
    return rowsOf(loyaltyOf(shown(), restaurant(), *m_points, *m_customers, [this](qint64 paise) { return money(paise); }).now);
}

QVariantMap BillController::platform() const
{
    return platformCard(shown(), [this](qint64 paise) { return money(paise); });
}

QVariantMap BillController::delivery() const
{
    if (!bill() || !restaurant())
        return {};
    // find() gives null for a bill without a delivery, and that null is passed on: the card is
    // asked for either way.
    return deliveryCard(shown(), m_deliveries->find(m_billId), DeliverySettings::of(*restaurant()), [this](qint64 paise) { return money(paise); },
                        [this](const QString &id) { return accountName(id); });
}

std::optional<QString> BillController::trackingLink() const
{
    const Delivery *delivery = m_deliveries->find(m_billId);
    // A link exists only while the delivery is under way. Before or after that, or with no
    // delivery, the result is empty, which is also what makes isTracked() false.
    return delivery && isUnderWay(delivery->status) ? delivery->trackingUrl(*providers().get<Env>(), *m_site) : std::nullopt;
}

bool BillController::canEdit() const
{
    // As in canCancel() and canPay(), the rule is asked only once bill and restaurant are both
    // there, so the answer is no while they load.
    return bill() && restaurant() && canEditBill(*restaurant(), *bill());
}

bool BillController::canCancel() const
{
    return bill() && restaurant() && canCancelBill(*restaurant(), *bill());
}

bool BillController::canPay() const
{
    return bill() && restaurant() && canTakePayment(*restaurant(), *bill());
}

QString BillController::billHint() const
{
    return isCancelled() ? QStringLiteral("The customer's bill, stamped cancelled") : QStringLiteral("The customer's bill, marked reprint");
}

QString BillController::kotLabel() const
{
    const qsizetype count = shown().kotNos.size();
    // No KOT and one KOT read the same; three give "Print 3 KOTs".
    return count <= 1 ? QStringLiteral("Print KOT") : QStringLiteral("Print %1 KOTs").arg(count);
}

QString BillController::kotHint() const
{
    // Comes before the count, because for a cancelled bill the ticket means the opposite, however
    // many there are.
    if (isCancelled())
        return QStringLiteral("Tells the kitchen not to prepare these items");
    return shown().kotNos.size() <= 1 ? QStringLiteral("A kitchen ticket for these items") : QStringLiteral("One kitchen ticket per KOT on this bill");
}

TILLORA_QML_TYPE("Tillora.Pages", BillController)
#include "moc_bill_controller.cpp"
