/*
 * Converts customers to and from their stored JSON, cleans up phone numbers and merges edits.
 * toData brings values into one form as it writes, and the customer search relies on that form.
 * Balance, number of entries and the deleted mark are handed to fromData separately and are not
 * part of toData.
 */
#include "features/data/customer.h"
#include "core/web_links.h"
#include "features/data/changed_fields.h"
#include "features/data/party.h"
#include <QRegularExpression>
#include <algorithm>

// The short keys have to match those in toData. A missing name becomes an empty text and a missing
// credit limit 0.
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
    return partyFromRow<Customer>(id, row);
}

JsonObject Customer::toData() const
{
    JsonObject data{{"n", jsonText(name.trimmed())}};
    // Spaces, brackets and hyphens go before saving, so a search can look for a run of digits in
    // the phone directly. E-mails become lower case for the same reason.
    putTrimmed(data, "ph", phone ? normalPhone(*phone) : phone);
    putTrimmed(data, "em", email ? email->toLower() : email);
    putTrimmed(data, "ad", address);
    if (location)
        data["loc"] = latLngJson(*location);
    putTrimmed(data, "mu", mapsLink);
    putWhole(data, "db", birthday ? birthday->code() : 0);
    putWhole(data, "an", anniversary ? anniversary->code() : 0);
    putTrimmed(data, "gs", gstin ? gstin->toUpper() : gstin);
    // A negative limit is stored as 0, which balanceWords treats as no limit.
    putWhole(data, "lim", std::max(0LL, creditLimit));
    putTrimmed(data, "nt", note);
    putFlag(data, "ar", archived);
    return data;
}

JsonObject Customer::toRow() const
{
    return partyToRow(*this);
}

std::optional<QString> Customer::mapsUrl() const
{
    // The exact position goes first, then the pasted link, then a search for the address. A link
    // that doesn't start with https falls through to the address.
    if (location)
        return mapsSearchLink(latLngText(*location));
    if (mapsLink && mapsLink->startsWith(QLatin1String("https://"), Qt::CaseInsensitive))    // others could start a program
        return mapsLink;
    if (!address)
        return std::nullopt;
    // A search is a single line, so line breaks in the address become commas.
    return mapsSearchLink(formText(QString(*address).replace('\n', QStringLiteral(", "))));
}

QString normalPhone(const QString &text)
{
    // Other characters stay, letters included, so that isValidPhone can still reject them.
    return QString(text).removeIf([](QChar letter) { return letter.isSpace() || letter == '(' || letter == ')' || letter == '-'; });
}

QString phoneDigits(const QString &text)
{
    const QString digits = QString(text).removeIf([](QChar letter) { return letter < '0' || letter > '9'; });
    // The length decides whether a prefix is one. "+91 98765 43210" has twelve digits and "098765
    // 43210" eleven, and both give 9876543210; the ten digits of 9123456789 keep their 91.
    const bool hasCode = digits.size() == 12 && digits.startsWith(QLatin1String("91")), hasZero = digits.size() == 11 && digits.startsWith('0');
    // hasZero counts as 1 or 0 here, so one digit is cut or none.
    return digits.sliced(hasCode ? 2 : hasZero);
}

bool isValidPhone(const QString &text)
{
    static const QRegularExpression form(QStringLiteral("\\A\\+?[0-9]{6,15}\\z"));
    return form.match(normalPhone(text)).hasMatch();
}

std::optional<Customer> applyMoneyOpToCustomer(const QString &id, std::optional<Customer> customer, const JsonObject &operation)
{
    return applyMoneyOpToParty("cus", "fxc", id, std::move(customer), operation);
}

Customer withChanges(Customer stored, const Customer &before, const Customer &after)
{
    // Compares before with after, not with stored. If only the name was edited while somebody else
    // changed the phone, the new phone survives. Fields not named here, such as the balance, stay
    // as stored.
    takeChanges(stored, before, after, &Customer::name, &Customer::phone, &Customer::email, &Customer::address, &Customer::birthday,
                &Customer::anniversary, &Customer::gstin, &Customer::creditLimit, &Customer::note, &Customer::archived);
    // Changing either one replaces both, so a new link never ends up beside a position that
    // somebody else saved meanwhile.
    if (before.location != after.location || before.mapsLink != after.mapsLink) {    // a place and its link belong together
        stored.location = after.location;
        stored.mapsLink = after.mapsLink;
    }
    return stored;
}
