/*
 * Gathers what a bill's slip needs besides the bill: names of accounts, ways to pay, a feedback
 * link, loyalty and delivery. It reads within the caller's transaction and prints nothing; the
 * result is a plain BillSlip for billTicket. Parts that don't apply stay empty, and the slip's
 * writer leaves them out. The ways to pay are first filled in and then narrowed down, because
 * whether the link may stay depends on the UPI id and on earlier payments.
 */
#include "features/printing/bill_extras.h"
#include "core/web_links.h"
#include "features/billing/payment.h"
#include "features/data/records.h"
#include "features/delivery/delivery_money.h"
#include "features/loyalty/loyalty_board.h"
#include "features/loyalty/loyalty_settings.h"
#include "features/billing/pay_links.h"
#include "features/tables/running_tables.h"
#include "features/website/site_slug.h"

namespace {

// Needs three switches at once, one among the bill settings and two among those of the website,
// and a site name to build the address from.
std::optional<QString> feedbackUrlFor(const Env &env, const Restaurant &restaurant, const Bill &bill, const QString &site)
{
    const JsonObject &website = groupAt(restaurant.settings, "qr");
    const bool isWanted = flagAt(groupAt(restaurant.settings, "bl"), "fb") && flagAt(website, "fb") && flagAt(website, "on");
    return isWanted && !site.isEmpty() ? std::optional(env.guestSite(site, "/f?b=" + formText(bill.number))) : std::nullopt;
}

// Whoever gets the slip of a bill that they have just paid may still pay by its code. All others have paid by then.
bool mayAskForMoney(const Bill &bill, const BillMoment &moment)
{
    // A bill without savedAt counts as saved when it was created. One that was settled later, or
    // edited since, isn't paid at once and gets no UPI id.
    const bool isPaidAtOnce = bill.savedAt.value_or(bill.createdAt) == bill.createdAt && bill.edits.isEmpty();
    return !bill.isSettled() || (isPaidAtOnce && !moment.reprint);
}

}

BillSlip billSlipOf(Tx &tx, const Env &env, const Restaurant &restaurant, const Bill &bill, const BillMoment &moment)
{
    const QString site = storedSiteSlug(tx, restaurant.id).value_or(QString());
    const auto accounts = allRecords<MoneyAccount>(tx, restaurant.id);
    BillSlip slip{
        .bill = atItsTable(tx, restaurant.id, bill),
        .paidAlready = bill.status == BillStatus::Unpaid ? paidAlready(tx, restaurant.id, bill) : Payments(),
        .upiId = mayAskForMoney(bill, moment) ? upiIdFor(restaurant, accounts) : std::nullopt,
        .payUrl = billPayLinkFor(env, restaurant, bill, site),
        .feedbackUrl = feedbackUrlFor(env, restaurant, bill, site),
        .loyalty = receiptLoyalty(tx, restaurant, bill),
        .delivery = receiptDelivery(tx, restaurant, bill),
        .reprint = moment.reprint,
    };
    // Offline, the link gives way to the UPI id, but stays if there is none. Once part is paid, it
    // goes in either case: with 20000 of 50000 paid, the page would still ask for 50000.
    if ((!moment.online && slip.upiId) || !slip.paidAlready.isEmpty())      // the page behind it takes the total alone
        slip.payUrl.reset();
    // Both kinds of payment need names: those on the bill itself and those taken before it was
    // settled. Accounts that neither used are left out.
    const Payments payments = bill.moneyIn() + slip.paidAlready;
    for (const MoneyAccount &account : accounts.all() + accountList(accounts)) {   // also those that are gone, and those that always are
        if (std::ranges::any_of(payments, [&](const Payment &payment) { return payment.account == account.id; }))
            slip.accountNames[account.id] = account.name;
    }
    return slip;
}

std::optional<SlipLoyalty> receiptLoyalty(Tx &tx, const Restaurant &restaurant, const Bill &bill)
{
    const auto settings = LoyaltySettings::of(restaurant);
    // With loyalty switched off, a bill that already carries points still tells of them. Without a
    // customer's id there is nobody to look up.
    if (!bill.customer || bill.customer->id.isEmpty() || (!settings.on && !bill.loyalty))
        return std::nullopt;
    const BillPoints points = bill.loyalty.value_or(BillPoints());
    // Points count as earned only once the bill is settled; used ones show before that too.
    SlipLoyalty loyalty{.earned = bill.isSettled() ? points.earned : 0, .used = points.used};
    // The balance includes points still to come. It also shows with the points switched off if
    // this bill earned or used some.
    if ((settings.on && settings.pointsOn) || loyalty.earned > 0 || loyalty.used > 0)
        loyalty.points = loyaltyNow(tx, restaurant.id).value(bill.customer->id).points + pointsToCome(tx, restaurant.id, bill.customer->id);
    if (settings.on && settings.walletOn) {
        if (const auto customer = recordWith<Customer>(tx, restaurant.id, bill.customer->id))
            loyalty.wallet = customer->advance();
    }
    // A balance of 0 is still told, since an optional that holds 0 differs from an empty one.
    return loyalty == SlipLoyalty() ? std::nullopt : std::optional(loyalty);
}

std::optional<SlipDelivery> receiptDelivery(Tx &tx, const Restaurant &restaurant, const Bill &bill)
{
    // Orders that came through a platform are left out, as are those of other types.
    if (bill.type != OrderType::Delivery || bill.platform || !DeliverySettings::of(restaurant).on)
        return std::nullopt;
    const Deliveries deliveries = deliveriesNow(tx, restaurant.id);
    const Delivery *delivery = deliveries.find(bill.id);
    // A delivery that was cancelled, or that isn't found under the bill's id, puts nothing on the
    // slip.
    if (!delivery || delivery->status == DeliveryStatus::Cancelled)
        return std::nullopt;
    return SlipDelivery{.rider = delivery->rider ? std::optional(delivery->rider->name) : std::nullopt, .address = delivery->address, .landmark = delivery->landmark};
}
