/*
 * Makes a bill out of a delivery order from the website. customerOf() looks the guest up by phone
 * number and may add or complete their record in the caller's transaction. billOf() needs no
 * database: it combines the order with that customer, or with the order's own name and phone when
 * there is none. savedCartOf() finds a cart already put aside for the same order, by the web order
 * id in its delivery draft.
 */
#include "features/selling/web_order_bill.h"
#include "features/account/account.h"
#include "features/data/records.h"
#include "features/money/party_commands.h"
#include "features/selling/cart_edits.h"
#include "features/tables/run_order.h"

namespace {

// Keeps the digits 0 to 9 alone: "+91 98765-43210" becomes "919876543210".
QString digitsOf(QString phone)
{
    return phone.removeIf([](QChar c) { return c < '0' || c > '9'; });
}

// One who is no longer offered on bills only when nobody else has the number.
std::optional<Customer> knownBy(const ById<Customer> &customers, const QString &digits)
{
    std::optional<Customer> found;
    for (const Customer &customer : customers.all()) {
        const QString theirs = digitsOf(customer.phone.value_or(QString()));
        // A ten-digit number also matches the end of a longer one, so 9876543210 finds
        // 919876543210. Other lengths must match in full, as a short ending could belong to many.
        if (customer.deleted || theirs.isEmpty() || !(phoneDigits(theirs) == digits || (digits.size() == 10 && theirs.endsWith(digits))))
            continue;
        // An archived match is only remembered while the search goes on. The first one that is not
        // archived ends it and takes its place.
        found = customer;
        if (!customer.archived)
            break;
    }
    return found;
}

bool isBlank(const std::optional<QString> &text)
{
    return text.value_or(QString()).trimmed().isEmpty();
}

}

std::optional<Customer> customerOf(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const WebDeliveryOrder &order)
{
    if (!restaurant.canSeeCustomers())
        return std::nullopt;
    const QString digits = phoneDigits(order.phone);
    const QString address = isBlank(order.landmark) ? order.address : order.address + '\n' + *order.landmark;
    const auto known = knownBy(allRecords<Customer>(tx, restaurantId), digits);
    if (!known) {
        const QString name = order.name.trimmed();
        // Ten digits in India get the country code in front. Other numbers are stored as
        // normalPhone() gives them.
        const Customer added{.id = {}, .name = name.isEmpty() ? QStringLiteral("Guest") : name,
                             .phone = restaurant.isIndia() && digits.size() == 10 ? "+91" + digits : normalPhone(order.phone), .address = address, .location = order.pin};
        return addCustomer(tx, restaurantId, added).customer;
    }
    Customer completed = *known;
    // The address is filled in first, because the pin is accepted below only if the record's
    // address equals the order's. A record that has a pin but no address is left as it is.
    if (isBlank(completed.address) && !completed.location)
        completed.address = address;
    if (!completed.location && completed.address == address)     // else it is the pin of another place than their home
        completed.location = order.pin;
    // A repeated order that adds nothing causes no write.
    if (completed != *known)
        saveCustomer(tx, restaurantId, completed);
    return completed;
}

WebOrderBill billOf(const WebDeliveryOrder &order, const std::optional<Customer> &customer)
{
    Customer guest = customer.value_or(Customer{.id = {}, .name = order.name, .phone = order.phone});
    // Changes this copy only. The customer's saved record keeps its own address.
    guest.address = order.address;           // where they are this time
    Cart cart{.type = OrderType::Delivery, .note = order.note, .customer = billCustomerOf(guest)};
    cart.adjusts = order.adjusts;
    for (BillLine line : order.lines) {
        line.note = joinedNotes(line.note, order.note);      // for the kitchen, at each of its stations
        cart = cart.addPriced(line);
    }
    return {
        .cart = cart,
        .delivery = {.pay = order.pay, .pin = order.pin, .landmark = order.landmark, .address = order.address, .webOrderId = order.id, .charge = order.charge},
    };
}

std::optional<HeldCart> savedCartOf(Tx &tx, const HeldPlace &place, const QString &orderId)
{
    const QList<HeldCart> carts = heldCarts(tx, place);
    const auto cart = std::ranges::find_if(carts, [&orderId](const HeldCart &held) { return held.delivery && held.delivery->webOrderId == orderId; });
    return cart == carts.end() ? std::nullopt : std::optional(*cart);
}
