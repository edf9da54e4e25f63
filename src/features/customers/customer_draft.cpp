/*
 * Moves customers between their stored form and the texts of a form. CustomerDraft::of fills the
 * fields, complaints compares them with the draft from before and names what to correct, and
 * customer builds the result. As customer turns amounts it can't read into 0 without a word,
 * complaints should be asked first. Both read the map field through readMapText.
 */
#include "features/customers/customer_draft.h"
#include "core/countries/indian_states.h"
#include "core/money/money.h"
#include "features/customers/map_text.h"
#include <QRegularExpression>

namespace {

std::optional<QString> unlessBlank(const QString &text)
{
    return text.trimmed().isEmpty() ? std::nullopt : std::optional(text.trimmed());
}

QString mapTextOf(const Customer &customer)
{
    // A link that holds coordinates is shown itself, as the position can be read from it again.
    // Otherwise a known position is shown as coordinates, with a space after the comma, and only
    // without one does the bare link appear.
    const bool saysWhere = customer.mapsLink && coordinatesIn(*customer.mapsLink);
    return customer.location && !saysWhere ? latLngText(*customer.location).replace(',', QStringLiteral(", ")) : customer.mapsLink.value_or(QString());
}

bool isEmail(const QString &text)
{
    static const QRegularExpression form(QStringLiteral("\\A[^\\s@]{1,64}@[^\\s@]{1,190}\\.[^\\s@]{2,}\\z"));
    return form.match(text.trimmed()).hasMatch();
}

bool isAmount(const QString &text)
{
    // An unreadable text becomes -1 and fails, while 0 is accepted.
    return parsePaise(text).value_or(-1) >= 0;
}

}

CustomerDraft CustomerDraft::of(const Customer &customer)
{
    const auto text = [](const std::optional<QString> &stored) { return stored.value_or(QString()); };
    return {
        .name = customer.name,
        .phone = text(customer.phone),
        .email = text(customer.email),
        .address = text(customer.address),
        .map = mapTextOf(customer),
        .gstin = text(customer.gstin),
        .creditLimit = customer.creditLimit > 0 ? paiseText(customer.creditLimit) : QString(),
        .note = text(customer.note),
        .birthday = customer.birthday ? customer.birthday->code() : 0,
        .anniversary = customer.anniversary ? customer.anniversary->code() : 0,
        .archived = customer.archived,
    };
}

Customer CustomerDraft::customer() const
{
    const MapReading where = readMapText(map);
    const auto typedPhone = unlessBlank(phone), typedEmail = unlessBlank(email), typedGstin = unlessBlank(gstin);
    // Balance and entries aren't filled in either: they don't come from the form. Inner runs of
    // spaces in the name shrink to one.
    return {
        .id = {},
        .name = name.simplified(),
        .phone = typedPhone ? std::optional(normalPhone(*typedPhone)) : std::nullopt,
        .email = typedEmail ? std::optional(typedEmail->toLower()) : std::nullopt,
        .address = unlessBlank(address),
        .location = where.place,
        .mapsLink = where.link,
        .birthday = DayOfYear::fromCode(birthday),
        .anniversary = DayOfYear::fromCode(anniversary),
        .gstin = typedGstin ? std::optional(typedGstin->toUpper()) : std::nullopt,
        .creditLimit = parsePaise(creditLimit).value_or(0),
        .note = unlessBlank(note),
        .archived = archived,
    };
}

qint64 CustomerDraft::openingBalance() const
{
    const qint64 paise = parsePaise(opening).value_or(0);
    // What a customer owes is positive, so money paid ahead is negative: 50000 paise become
    // -50000.
    return paidAhead ? -paise : paise;
}

QList<std::pair<QString, QString>> CustomerDraft::complaints(const CustomerDraft &before) const
{
    QList<std::pair<QString, QString>> all;
    // Complains only about a field that was changed, isn't blank and fails its test. Blank ones
    // pass because these fields may be left empty.
    const auto check = [&](const char *field, const QString &typed, const QString &was, auto isRight, const char *complaint) {
        if (typed != was && !typed.trimmed().isEmpty() && !isRight(typed))
            all.emplaceBack(field, complaint);
    };
    // The name is the one field that must be filled in, so this is checked even when it is
    // unchanged.
    if (name.simplified().isEmpty())
        all.emplaceBack("name", "Enter the customer’s name");
    check("name", name, before.name, [](const QString &typed) { return typed.simplified().size() <= 60; }, "At most 60 characters");
    check("phone", phone, before.phone, &isValidPhone, "Enter a phone number (6–15 digits)");
    check("email", email, before.email, &isEmail, "Enter a valid email");
    // Apart from the others because the reading itself words the problem, instead of one fixed
    // complaint.
    if (const QString problem = readMapText(map).problem; map != before.map && !problem.isEmpty())
        all.emplaceBack("map", problem);
    check("gstin", gstin, before.gstin, &isValidGstin, "A GSTIN is 15 characters, like 29ABCDE1234F1Z5");
    check("creditLimit", creditLimit, before.creditLimit, &isAmount, "Enter an amount");
    check("opening", opening, before.opening, &isAmount, "Enter an amount");
    return all;
}

#include "moc_customer_draft.cpp"
