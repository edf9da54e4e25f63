/*
 * Turns a saved bill, and its delivery record where there is one, into the nested maps that a card
 * is drawn from. platformCard starts from the fees that feesOfBill works out and lists what the
 * app takes until the payout is left. deliveryCard gathers rider, address, payment, handover and
 * times, with the helpers above it making the longer texts. Rows and steps alike come from
 * cardRow, amounts go through the PaiseText that the caller passes, and nothing is kept between
 * calls.
 */
#include "pages/orders/delivery_cards.h"
#include "core/money/money.h"
#include "features/billing/platform_fees.h"
#include "features/delivery/delivery_charge.h"
#include <cmath>
#include <map>

namespace {

QString percentText(double percent)
{
    // Rounded to two decimals first, so that a rate such as 1.666 becomes 167 / 100 and reads
    // 1.67%.
    return numberText(std::round(percent * 100) / 100) + '%';
}

Tint::Kind toneOf(DeliveryStatus status)
{
    switch (status) {
    case DeliveryStatus::Waiting: return Tint::Warning;
    case DeliveryStatus::Delivered: return Tint::Success;
    case DeliveryStatus::Failed:
    case DeliveryStatus::Cancelled: return Tint::Danger;
    // Every status not named above stays neutral, and so does one that is added to the enum later.
    default: return Tint::Neutral;
    }
}

QString paymentOf(const Delivery &delivery, const PaiseText &money)
{
    // Both sums must be above zero for the split text. With 20000 paid ahead and 15000 due both
    // are named; with 35000 and 0 the label of the payment method is enough.
    const bool isInParts = delivery.prepaid > 0 && delivery.due > 0;
    return isInParts ? money(delivery.prepaid) + " prepaid, " + money(delivery.due) + " at the door" : deliveryPayLabel(delivery.pay);
}

QVariantMap riderPay(const Delivery &delivery, const DeliverySettings &settings, const PaiseText &money)
{
    // A fee that isn't set counts as zero. With 2000 a trip and 500 a km over 4 km the value is
    // 2000 + priceFor(4, 500), and the detail names both rates; a rate of zero is left out of the
    // detail.
    const qint64 trip = settings.riderFee.value_or(0), km = settings.riderFeeKm.value_or(0);
    QStringList parts;
    if (trip > 0)
        parts << money(trip) + " a trip";
    if (km > 0)
        parts << money(km) + " a km";
    return cardRow(QStringLiteral("Rider's pay"), money(trip + priceFor(delivery.km.value_or(0), km)), parts.join(QStringLiteral(" + ")));
}

QString tookText(const Delivery &delivery, qint64 ordered)
{
    // Without a "d" time this would tell of 0 minutes, so deliveryCard asks for the text only when
    // that time is there. Times are in seconds and whole minutes are shown: 1799 seconds give 29.
    const qint64 arrived = delivery.times.value("d", ordered);
    QString text = QStringLiteral("Took %1 min from order to door").arg((arrived - ordered) / 60);
    // The time of pick-up may be missing; then only the whole span is told.
    if (delivery.times.contains("p"))
        text += QStringLiteral(" · %1 min on the road").arg((arrived - delivery.times["p"]) / 60);
    return text;
}

QVariantList stepsOf(const Delivery &delivery, qint64 ordered)
{
    QVariantList steps{cardRow(QStringLiteral("Ordered"), billTime(ordered))};
    // The codes are keys of delivery.times. Their order here matters only for stages of the same
    // second, as a multimap keeps equal keys in the order they were put in. "Ordered" isn't among
    // them: it is placed first whatever the other times are.
    static const std::pair<const char *, const char *> stages[] = {{"a", "Rider assigned"}, {"k", "Food ready"}, {"p", "Picked up"}, {"f", "Not delivered"}, {"d", "Delivered"}, {"x", "Cancelled"}};
    std::multimap<qint64, QVariantMap> inOrder;              // it may go out again after it wasn't delivered
    for (const auto &[code, name] : stages) {
        // A stage that has no time leaves no step. One that failed at 1000 and was picked up again
        // at 1600 gets "Not delivered" before "Picked up", although the table has them the other
        // way round.
        if (const auto at = delivery.times.constFind(code); at != delivery.times.constEnd())
            inOrder.emplace(*at, cardRow(name, billTime(*at), {}, *code == 'f' || *code == 'x' ? Tint::Danger : Tint::Neutral));
    }
    for (const auto &[at, step] : inOrder)
        steps << step;
    return steps;
}

}

// Serves for steps as well as rows; a step then carries an empty detail and a false "strong"
// along.
QVariantMap cardRow(const QString &label, const QString &value, const QString &detail, Tint::Kind tone, bool isStrong)
{
    return {{"label", label}, {"value", value}, {"detail", detail}, {"tone", tone}, {"strong", isStrong}};
}

QVariantMap platformCard(const Bill &bill, const PaiseText &money)
{
    // An empty map has no title, which is how the reader of a card knows that there is none.
    if (!bill.platform)
        return {};
    const QString app = bill.platform->name;
    const PlatformTerms &terms = bill.platform->terms;
    const PlatformFees fees = feesOfBill(bill);
    const auto less = [&money](qint64 paise) { return QStringLiteral("− ") + money(paise); };
    QVariantList rows{cardRow(QStringLiteral("Bill total"), money(bill.total)),
                      cardRow(QStringLiteral("Order value"), money(fees.orderValue), QStringLiteral("Before GST: what commission is taken on")),
                      cardRow(QStringLiteral("Commission · ") + percentText(terms.commission), less(fees.commission))};
    if (fees.fixed > 0)
        rows << cardRow(QStringLiteral("Fixed fee"), less(fees.fixed));
    // Here the rate is tested and not the amount, unlike the rows around it, so this row also
    // shows when the fee itself comes to zero.
    if (terms.gateway > 0)
        rows << cardRow(QStringLiteral("Payment gateway · ") + percentText(terms.gateway), less(fees.gateway));
    if (fees.gstOnFees > 0)
        rows << cardRow(QStringLiteral("GST on fees · ") + percentText(terms.feeGst), less(fees.gstOnFees));
    if (fees.tds > 0)
        rows << cardRow(QStringLiteral("TDS / TCS · ") + percentText(terms.tds), less(fees.tds));
    if (fees.gstKept > 0)
        rows << cardRow("GST paid by " + app, less(fees.gstKept), "Section 9(5): " + app + " pays it to the government");
    // The sum of the deductions above, for the detail of the last row only; the payout itself
    // comes from feesOfBill. A new kind of fee has to be added here too, or the detail and the
    // rows disagree.
    const qint64 kept = fees.commission + fees.fixed + fees.gateway + fees.gstOnFees + fees.tds + fees.gstKept;
    // A bill of zero would divide by zero, so its share is 0. With a total of 50000 and 14000 kept
    // it is 28, rounded to a whole percent.
    const qint64 share = bill.total == 0 ? 0 : std::llround(100.0 * double(kept) / double(bill.total));
    rows << cardRow(QStringLiteral("You get"), money(fees.payout), QStringLiteral("%1 keeps %2 (%3%)").arg(app, money(kept)).arg(share), Tint::Success, true);
    if (terms.markup > 0)
        rows << cardRow("Menu prices on " + app, '+' + percentText(terms.markup));
    return {{"title", app},
            {"tag", bill.platform->orderNo.isEmpty() ? QString() : '#' + bill.platform->orderNo},
            {"tone", Tint::Neutral},
            {"rows", rows},
            {"steps", QVariantList()},
            {"note", "An estimate from " + app + QStringLiteral("’s terms when this was billed. Their payout statement is final.")}};
}

QVariantMap deliveryCard(const Bill &bill, const Delivery *delivery, const DeliverySettings &settings, const PaiseText &money,
                         const std::function<QString(const QString &)> &accountName)
{
    const qint64 charge = deliveryChargeOn(bill.adjusts);
    const QVariantMap charged = cardRow(QStringLiteral("Delivery charge"), charge < 1 ? QStringLiteral("Free") : money(charge));
    QVariantMap card{{"title", "Delivery"}, {"tag", QString()}, {"tone", Tint::Neutral}, {"rows", QVariantList{charged}}, {"steps", QVariantList()}, {"note", QString()}};
    // A delivery of our own without a record still tells its charge. An app's order, or a bill of
    // another type, gets the empty map.
    if (!delivery)
        return bill.type == OrderType::Delivery && !bill.platform ? card : QVariantMap();

    const bool isDelivered = delivery->status == DeliveryStatus::Delivered;
    // The record's own "c" time goes first; the time of the bill stands in when it is missing.
    // Both the steps and the minutes taken count from this.
    const qint64 ordered = delivery->times.value("c", bill.createdAt);
    QVariantList rows{cardRow(isDelivered ? QStringLiteral("Delivered by") : QStringLiteral("Rider"), delivery->rider ? delivery->rider->name : QStringLiteral("Not assigned"),
                          delivery->riderHistory.isEmpty() ? QString() : "Earlier: " + delivery->riderHistory.join(QStringLiteral(", "))),
                      charged};
    if (delivery->km)
        rows << cardRow(QStringLiteral("Distance"), numberText(std::round(*delivery->km * 10) / 10) + " km");
    // The rider's pay shows only after delivery, and only if the trip or the distance brings
    // something.
    if (isDelivered && (settings.riderFee.value_or(0) > 0 || priceFor(delivery->km.value_or(0), settings.riderFeeKm.value_or(0)) > 0))
        rows << riderPay(*delivery, settings, money);
    if (delivery->address)
        rows << cardRow(QStringLiteral("Address"), *delivery->address, delivery->landmark ? "Near " + *delivery->landmark : QString());
    if (delivery->customerPhone)
        rows << cardRow(QStringLiteral("Phone"), *delivery->customerPhone);
    rows << cardRow(QStringLiteral("Payment"), paymentOf(*delivery, money));
    if (delivery->customerPaidAt)
        rows << cardRow(QStringLiteral("Customer says paid"), delivery->customerPaidRef ? QStringLiteral("UPI · ") + *delivery->customerPaidRef : QStringLiteral("UPI"));
    // Without door payments value_or gives an empty list and the loop adds nothing. The loop keeps
    // that temporary alive until it ends.
    for (const Payment &payment : delivery->doorPay.value_or(Payments()))
        rows << cardRow(QStringLiteral("Collected · ") + accountName(payment.account), money(payment.amount));
    if (delivery->cashReceived && delivery->doorPay)
        rows << cardRow(QStringLiteral("Cash taken"), money(*delivery->cashReceived));
    QStringList handover;
    if (delivery->handoverCode)
        handover << QStringLiteral("Customer code");
    // A photo that is needed but not there yet is listed by its bare name, and as taken once it
    // exists.
    if (delivery->photoNeeded)
        handover << (delivery->photo ? QStringLiteral("Photo taken") : QStringLiteral("Photo"));
    if (!handover.isEmpty())
        rows << cardRow(QStringLiteral("Handover"), handover.join(QStringLiteral(" · ")));
    if (delivery->failReason)
        rows << cardRow(QStringLiteral("Reason"), *delivery->failReason, {}, Tint::Danger);
    card["tag"] = deliveryStatusLabel(delivery->status);
    card["tone"] = toneOf(delivery->status);
    card["rows"] = rows;
    card["steps"] = stepsOf(*delivery, ordered);
    // Both are asked for: a "d" time may remain while the status is another one, and tookText
    // needs that time to count to.
    card["note"] = isDelivered && delivery->times.contains("d") ? tookText(*delivery, ordered) : QString();
    return card;
}
