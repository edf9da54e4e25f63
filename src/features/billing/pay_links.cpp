/*
 * Decides whether a bill gets an online payment link, and builds it from the site and the bill's
 * id.
 */
#include "features/billing/pay_links.h"

OnlinePaySettings OnlinePaySettings::of(const Restaurant &restaurant)
{
    const JsonObject &settings = groupAt(restaurant.settings, "op");
    return {.qr = flagAt(settings, "qr"), .bq = flagAt(settings, "bq")};
}

QString gatewayName(const QString &code)
{
    static const QHash<QString, QString> names{{"cashfree", "Cashfree"}, {"razorpay", "Razorpay"}, {"paytm", "Paytm"}};
    // An unknown code is returned as it is, so a name is still shown.
    return names.value(code, code);
}

qint64 billDue(const Bill &bill)
{
    // Not held at 0: a bill paid beyond its total gives a negative amount, which the link's check
    // for more than 0 also turns away.
    qint64 due = bill.total;
    for (const Payment &payment : bill.payments)
        due -= payment.amount;
    return due;
}

QString billPayUrl(const Env &env, const QString &site, const QString &billId)
{
    // The id AB-12 becomes /b/ab12.
    return env.guestSite(site, "/b/" + billId.toLower().remove('-'));
}

std::optional<QString> billPayLinkFor(const Env &env, const Restaurant &restaurant, const Bill &bill, const QString &site)
{
    const bool isWanted = OnlinePaySettings::of(restaurant).bq && !site.isEmpty();
    return isWanted && bill.status == BillStatus::Unpaid && billDue(bill) > 0 ? std::optional(billPayUrl(env, site, bill.id)) : std::nullopt;
}
