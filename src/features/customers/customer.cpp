/*
 * Converts customers from and to their stored JSON, finds and lists them, and applies money
 * operations to them. fromRow and toRow wrap the data that fromData and toData handle, adding the
 * balance, the number of entries and the deletion mark, which are not part of the data itself.
 * toData is where texts are brought into their stored form, and matches counts on that form.
 */
#include "features/customers/customer.h"
#include "core/web_links.h"
#include <algorithm>

namespace {

void putTrimmed(JsonObject &data, std::string_view key, const std::optional<QString> &text)
{
    // A blank text leaves its key out, so it is read back as not set rather than as empty.
    if (const QString trimmed = text.value_or(QString()).trimmed(); !trimmed.isEmpty())
        data[key] = jsonText(trimmed);
}

QString digitsOf(QString text)
{
    return text.removeIf([](QChar letter) { return letter < '0' || letter > '9'; });
}

}

Customer Customer::fromData(const QString &id, const JsonObject &data, qint64 balance, qint64 entries, bool deleted)
{
    return {
        .id = id,
        .name = textAt(data, "n").value_or(QString()),
        .phone = textAt(data, "ph"),
        .email = textAt(data, "em"),
        .address = textAt(data, "ad"),
        .location = latLngOf(memberOf(data, "loc")),
        .mapsLink = textAt(data, "mu"),
        .birthday = DayOfYear::fromCode(wholeAt(data, "db")),
        .anniversary = DayOfYear::fromCode(wholeAt(data, "an")),
        .gstin = textAt(data, "gs"),
        .creditLimit = wholeAt(data, "lim").value_or(0),
        .note = textAt(data, "nt"),
        .archived = flagAt(data, "ar"),
        .balance = balance,
        .entries = entries,
        .deleted = deleted,
    };
}

Customer Customer::fromRow(const QString &id, const JsonObject &row)
{
    // The key "n" is the number of entries here, but the name within the data.
    return fromData(id, groupAt(row, "data"), wholeAt(row, "bal").value_or(0), wholeAt(row, "n").value_or(0), flagAt(row, "del"));
}

JsonObject Customer::toData() const
{
    JsonObject data{{"n", jsonText(name.trimmed())}};
    putTrimmed(data, "ph", phone ? normalPhone(*phone) : phone);
    putTrimmed(data, "em", email ? email->toLower() : email);
    putTrimmed(data, "ad", address);
    if (location)
        data["loc"] = latLngJson(*location);
    putTrimmed(data, "mu", mapsLink);
    putWhole(data, "db", birthday ? birthday->code() : 0);
    putWhole(data, "an", anniversary ? anniversary->code() : 0);
    putTrimmed(data, "gs", gstin ? gstin->toUpper() : gstin);
    putWhole(data, "lim", std::max(0LL, creditLimit));
    putTrimmed(data, "nt", note);
    putFlag(data, "ar", archived);
    return data;
}

JsonObject Customer::toRow() const
{
    JsonObject row{{"data", toData()}, {"bal", balance}, {"n", entries}};
    putFlag(row, "del", deleted);
    return row;
}

bool Customer::matches(const QString &query) const
{
    const QString wanted = query.trimmed().toLower();
    // The email is compared as it is, which relies on toData having stored it in lower case. An
    // empty query is contained in every name and so matches everybody.
    if (name.toLower().contains(wanted) || (email && email->contains(wanted)))
        return true;
    // Only digits are compared, so "987-65" finds a phone with 98765 in it. Fewer than three would
    // match too many numbers.
    const QString digits = digitsOf(wanted);
    return digits.size() > 2 && phone && phone->contains(digits);
}

std::optional<QString> Customer::mapsUrl() const
{
    if (location)
        return mapsSearchLink(latLngText(*location));
    // A position wins over a link, and a link over an address. With neither link nor address this
    // returns the empty mapsLink, which means no link.
    if (mapsLink || !address)
        return mapsLink;
    return mapsSearchLink(formText(QString(*address).replace('\n', QStringLiteral(", "))));
}

QString normalPhone(const QString &text)
{
    // Other characters stay, a leading plus among them: "+91 (22) 555-0100" becomes
    // "+91225550100".
    return QString(text).removeIf([](QChar letter) { return letter.isSpace() || letter == '(' || letter == ')' || letter == '-'; });
}

QList<Customer> customerList(QList<Customer> customers)
{
    // Archived customers stay in the list; only deleted ones go.
    customers.removeIf([](const Customer &customer) { return customer.deleted; });
    std::ranges::sort(customers, {}, [](const Customer &customer) { return customer.name.toLower(); });
    return customers;
}

std::optional<Customer> applyMoneyOpToCustomer(const QString &id, std::optional<Customer> customer, const JsonObject &operation)
{
    const auto kind = textAt(operation, "op");
    const bool isOnThis = textAt(operation, "cus") == id;
    const JsonObject *data = objectAt(operation, "data");
    if (kind == QLatin1String("cus") && isOnThis && data) {
        if (customer && customer->deleted)
            return customer;   // and stays it, whatever else the operation says
        // The operation replaces the data as a whole, while balance and entries are carried over,
        // as they change only through effects. A customer not known before starts with 0 for both.
        customer = Customer::fromData(id, *data, customer ? customer->balance : 0, customer ? customer->entries : 0);
    }
    // Somebody with entries can't be deleted, so no entry loses its customer.
    if (kind == QLatin1String("cusd") && isOnThis && customer && customer->entries == 0)
        customer->deleted = true;

    // Comes after the data, so that an operation which creates a customer can set an opening
    // balance as well. The kind of operation doesn't matter here: an effect of 500 on this id adds
    // 500 and counts as one entry, which then prevents a deletion.
    const JsonArray &effect = elementsOf(memberOf(operation, "fxc"));
    if (customer && effect.size() == 2 && textOf(effect[0]) == id && effect[1].is_number()) {
        customer->balance += wholeOf(effect[1]).value_or(0);
        ++customer->entries;
    }
    return customer;
}
