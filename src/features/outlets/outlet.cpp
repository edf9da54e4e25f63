/*
 * Turns the server's JSON about one owner's outlets into values and back, with the same keys in
 * both directions. A record without an id comes out as nothing, while other gaps get a default.
 * OutletChain is only read here: its menu goes back by itself, through SharedMenu::toJson.
 */
#include "features/outlets/outlet.h"

static QStringList textsAt(const JsonObject &json, std::string_view key)
{
    return readEach(maybeList(json, key), &textOf);
}

// Here nothing but 1 means yes.
static bool isOne(const JsonObject &json, std::string_view key)
{
    return numberAt(json, key) == 1;
}

std::optional<Outlet> Outlet::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto id = textAt(json, "id");
    // A missing name becomes an empty text, but a missing "gst" stays without a value.
    return id ? std::optional(Outlet{.id = *id, .name = maybeText(json, "name").value_or(QString()), .gstin = maybeText(json, "gst"),
                                     .isKitchen = isOne(json, "ck"), .isThis = isOne(json, "me")})
              : std::nullopt;
}

JsonObject Outlet::toJson() const
{
    JsonObject json{{"id", jsonText(id)}, {"name", jsonText(name)}};
    putText(json, "gst", gstin);
    putFlag(json, "ck", isKitchen);
    putFlag(json, "me", isThis);
    return json;
}

// Without settings both options are on; settings without them have both off.
SharedMenu SharedMenu::fromJson(const Json *value)
{
    if (!value || !value->is_object())
        return {};
    const JsonObject &json = value->get_object();
    return {.master = maybeText(json, "src").value_or(QString()), .followers = textsAt(json, "to"), .keepsPrices = isOne(json, "kp"), .copiesItems = isOne(json, "it")};
}

JsonObject SharedMenu::toJson() const
{
    JsonObject json{{"src", jsonText(master)}, {"to", jsonTexts(followers)}};
    // Both flags have to be told even where they equal the struct's default of true: once there
    // are settings, a flag that isn't 1 reads as off.
    putFlag(json, "kp", keepsPrices);
    putFlag(json, "it", copiesItems);
    return json;
}

OutletChain OutletChain::fromJson(const Json *value)
{
    const JsonObject &json = membersOf(value);
    OutletChain chain{.kitchens = textsAt(json, "ck"), .menu = SharedMenu::fromJson(json.if_contains("mm"))};
    // The list stands inside the menu's settings but is kept in the chain, so SharedMenu::toJson
    // doesn't send it back. Its first element is a time in milliseconds since 1970, its third a
    // name; the second isn't read.
    const JsonArray &published = elementsOf(memberOf(groupAt(json, "mm"), "pub"));       // when, and by whom
    if (const auto at = published.empty() ? std::nullopt : wholeOf(published[0]))
        chain.publishedAt = QDateTime::fromMSecsSinceEpoch(*at);
    // A shorter list still gives the time, only without a name.
    if (published.size() >= 3)
        chain.publishedBy = maybeText(published, 2).value_or(QString());
    return chain;
}

std::optional<MenuChanges> MenuChanges::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto id = textAt(json, "id");
    // A count that isn't there is 0: a record needs nothing but its id.
    const auto count = [&json](const char *key) { return maybeWhole(json, key).value_or(0); };
    return id ? std::optional(MenuChanges{.outletId = *id, .added = count("added"), .changed = count("changed"), .removed = count("removed"),
                                          .categories = count("categories"), .items = count("items")})
              : std::nullopt;
}

JsonObject MenuChanges::toJson() const
{
    return {{"id", jsonText(outletId)}, {"added", added}, {"changed", changed}, {"removed", removed}, {"categories", categories}, {"items", items}};
}
