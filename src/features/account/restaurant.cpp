/*
 * Builds a Restaurant from the server's JSON or from its database row, writes it back to a row,
 * and answers questions about its settings. Settings stay one JSON object; the accessors look into
 * its groups at each call and supply a default where a value is missing. The sales agent isn't
 * part of the row, so a Restaurant that went through toRow and fromRow comes back without it.
 */
#include "core/enum_names.h"
#include "core/countries/countries.h"
#include "features/account/account.h"
#include "features/settings/day_start.h"
#include "features/staff/perms.h"

namespace {

// Codes and labels are looked up by the same InvoiceReset value, so both tables must keep the same
// order: "m" stands where "Every month" does.
constexpr EnumNames<InvoiceReset, 5> resetCodes{{"", "fy", "m", "d", "n"}};
constexpr EnumNames<InvoiceReset, 5> resetLabels{{"Never", "Every financial year", "Every month", "Every day", "After a number"}};

// Nothing means that no list was given, and can() then falls back to the role's preset. An empty
// list is kept as a list and grants nothing. Elements that aren't text and repeated keys are
// dropped.
std::optional<QStringList> permsFrom(const Json *value)
{
    const JsonArray *list = value ? value->if_array() : nullptr;
    if (!list)
        return std::nullopt;
    QStringList perms;
    for (const Json &element : *list)
        if (const auto key = textOf(element); key && !perms.contains(*key))
            perms << *key;
    return perms;
}

std::optional<std::string> permsText(const std::optional<QStringList> &perms)
{
    return perms ? std::optional(writeJson(jsonTexts(*perms))) : std::nullopt;
}

}

QString invoiceResetCode(InvoiceReset reset)
{
    return resetCodes[reset];
}

QString invoiceResetLabel(InvoiceReset reset)
{
    return resetLabels[reset];
}

InvoiceReset invoiceResetFromCode(const QString &code)
{
    // A code that isn't in the table counts as Never.
    return resetCodes.find(code).value_or(InvoiceReset::Never);
}

Restaurant Restaurant::fromJson(const JsonObject &json)
{
    const Json *settings = memberOf(json, "settings");
    return {
        .id = needText(json, "id"),
        .name = needText(json, "name"),
        .agent = SalesAgent::read(memberOf(json, "agent")),
        .country = needText(json, "country"),
        .state = maybeText(json, "state"),
        .role = maybeText(json, "role").value_or(QStringLiteral("owner")),
        .v = maybeWhole(json, "v").value_or(1),
        .perms = permsFrom(memberOf(json, "perms")),
        .settings = settings && !settings->is_null() ? needObject(json, "settings") : JsonObject(),
    };
}

Restaurant Restaurant::fromRow(const RestaurantRow &row)
{
    const auto perms = row.perms ? parseJson(*row.perms) : std::nullopt;
    return {.id = row.id, .name = row.name, .country = row.country, .state = row.state, .role = row.role, .v = row.v,
            .perms = permsFrom(perms ? &*perms : nullptr), .settings = parseJsonObject(row.settings)};
}

RestaurantRow Restaurant::toRow() const
{
    return {.id = id, .name = name, .country = country, .state = state, .role = role, .perms = permsText(perms), .v = v,
            .settings = writeJson(settings)};
}

Restaurant Restaurant::withSettings(JsonObject changed) const
{
    Restaurant copy = *this;
    copy.settings = std::move(changed);
    return copy;
}

bool Restaurant::can(const QString &permission) const
{
    // The owner passes before any list is looked at. For others, a list of their own replaces the
    // role's preset rather than adding to it.
    return isOwner() || (perms ? *perms : Perms::presetFor(role)).contains(permission);
}

std::optional<QString> Restaurant::currency() const
{
    return textAt(settings, "cur");
}

QString Restaurant::currencyCode() const
{
    const auto set = currency();
    return set ? *set : currencyForCountry(country);
}

int Restaurant::dayStartMinutes() const
{
    return dayStartIn(settings);
}

InvoiceReset Restaurant::invoiceReset() const
{
    return invoiceResetFromCode(textAt(groupAt(settings, "inv"), "rst").value_or(QString()));
}

qint64 Restaurant::invoiceResetAfter() const
{
    const Json *number = memberOf(groupAt(settings, "inv"), "rn");
    // Both bounds are included: 9 and 99999999 are taken, while 8, a missing number or one that
    // isn't a whole number gives 9999.
    const bool isUsable = number && number->is_int64() && number->get_int64() >= 9 && number->get_int64() <= 99'999'999;
    return isUsable ? number->get_int64() : 9999;
}

QString Restaurant::invoicePrefix() const
{
    return textAt(groupAt(settings, "inv"), "px").value_or(QStringLiteral("INV-"));
}

bool Restaurant::taxEnabled() const
{
    return flagAt(groupAt(settings, "tx"), "on");
}

bool Restaurant::pricesIncludeTax() const
{
    return flagAt(groupAt(settings, "tx"), "inc");
}
