/*
 * Turns the account's JSON into values and back, and answers simple questions about it.
 * Account::fromJson reads the user and then each restaurant; a malformed part throws, so no
 * half-read account comes out. Flags and the sales partner are read leniently instead.
 */
#include "features/account/account.h"
#include <algorithm>

namespace {

bool isTrue(const JsonObject &object, std::string_view key)
{
    // Absent, null or of another type all count as false.
    const Json *value = memberOf(object, key);
    return value && value->is_bool() && value->get_bool();
}

}

std::optional<SalesAgent> SalesAgent::read(const Json *value)
{
    const JsonObject *object = value ? value->if_object() : nullptr;
    if (!object)
        return std::nullopt;
    // A blank text counts as none, but one that is kept isn't trimmed.
    const auto unlessBlank = [&](std::string_view key) {
        auto text = textAt(*object, key);
        return text && !text->trimmed().isEmpty() ? text : std::nullopt;
    };
    return SalesAgent{.name = unlessBlank("name"), .phone = unlessBlank("phone")};
}

JsonObject SalesAgent::toJson() const
{
    JsonObject json;
    putText(json, "name", name);
    putText(json, "phone", phone);
    return json;
}

QString phoneText(const QString &digits)
{
    // "919876543210" becomes "+91 98765 43210"; a number of another length or start just gets its
    // plus, as "+14155550100".
    const bool isIndian = digits.size() == 12 && digits.startsWith(QLatin1String("91"));
    return isIndian ? "+91 " + digits.mid(2, 5) + ' ' + digits.mid(7) : '+' + digits;
}

OwnerUser OwnerUser::fromJson(const JsonObject &json)
{
    return {.id = needText(json, "id"), .fullName = maybeText(json, "fullName"), .phone = maybeText(json, "phone"),
            .email = maybeText(json, "email"), .google = isTrue(json, "google")};
}

JsonObject OwnerUser::toJson() const
{
    return {{"id", jsonText(id)}, {"fullName", jsonOrNull(fullName)}, {"phone", jsonOrNull(phone)}, {"email", jsonOrNull(email)}, {"google", google}};
}

QString OwnerUser::firstName() const
{
    // Trimmed first, because a leading space would make the first section empty. Without a name
    // the result is empty.
    return fullName.value_or(QString()).trimmed().section(' ', 0, 0);
}

Account Account::fromJson(const JsonObject &json)
{
    Account account{.user = OwnerUser::fromJson(needObject(json, "user")), .needsOnboarding = isTrue(json, "needsOnboarding"), .restaurants = {}};
    for (const Json &restaurant : maybeList(json, "restaurants")) {
        if (!restaurant.is_object())
            throw JsonProblem("\"restaurants\" holds something else");
        account.restaurants.push_back(Restaurant::fromJson(restaurant.get_object()));
    }
    return account;
}

bool Account::isStaffOnly() const
{
    // Also true for an account without restaurants.
    return std::ranges::none_of(restaurants, &Restaurant::isOwner);
}

const Restaurant *Account::restaurantById(const QString &id) const
{
    const auto found = std::ranges::find(restaurants, id, &Restaurant::id);
    // Points into the account's own vector, so it is valid only while the account lives and its
    // list stays unchanged.
    return found == restaurants.end() ? nullptr : &*found;
}
