/*
 * Checks patches to the menu document, merges them with what others changed meanwhile and applies
 * them. menuPatchProblem settles the form of the keys and values that the rest relies on.
 * replacedBy keeps the records as the editor saw them, and rebasedPatch later merges them field by
 * field with the menu of that moment; applyMenuPatch then writes whole records. No state is
 * shared: each of them returns its result and leaves the caller's objects alone.
 */
#include "features/menu/menu_patch.h"
#include "features/menu/menu_models.h"
#include <QRegularExpression>
#include <algorithm>
#include <array>

std::optional<QString> menuPatchProblem(const JsonObject &patch)
{
    // With \z in place of $, a key that ends in a line break doesn't pass.
    static const QRegularExpression validKey(QStringLiteral(R"(^(dst|(st|c|d)\.[0-9A-Z]{2,12})\z)"));
    if (patch.empty())
        return QStringLiteral("patch is empty");
    if (patch.size() > mostPatchEntries)
        return QStringLiteral("patch has more than 50 entries");
    for (const auto &entry : patch) {
        const QString key = fromJsonText(entry.key());
        const Json &value = entry.value();
        if (!validKey.match(key).hasMatch())
            return QStringLiteral("bad key \"%1\"").arg(key);
        if (key == u"dst" && !value.is_string())
            return QStringLiteral("default station must be an id");
        if (key != u"dst" && !value.is_null() && !value.is_object())
            return QStringLiteral("bad value for \"%1\"").arg(key);
    }
    return std::nullopt;
}

// A nested value, such as the list of groups, counts as one field and is taken whole. Seen as
// {a:1, b:1}, made {a:1, b:2} and stored by now as {a:3, b:1}, the record becomes {a:3, b:2}.
// Where both changed the same field, `after` wins.
JsonObject changedRecord(JsonObject stored, const JsonObject &before, const JsonObject &after)
{
    for (const auto &entry : before)
        if (!after.contains(entry.key()))
            stored.stable_erase(entry.key());
    for (const auto &entry : after) {
        const Json *was = before.if_contains(entry.key());
        if (!was || *was != entry.value())
            stored[entry.key()] = entry.value();
    }
    return stored;
}

JsonObject changedDish(const JsonObject &stored, const JsonObject &before, const JsonObject &after)
{
    static constexpr std::array pricing{"p", "pb", "vg"};
    const auto isChanged = [&](const char *key) {
        // The pointers themselves are compared where a side lacks the field: missing in both is no
        // change, missing in one is.
        const Json *was = before.if_contains(key), *is = after.if_contains(key);
        return was && is ? *was != *is : was != is;
    };
    const auto isSized = [](const JsonObject &dish) { return Dish::fromJson({}, dish).sizedByFirstGroup(); };
    JsonObject dish = changedRecord(stored, before, after);
    // The merge is enough unless a price field was changed here and the dish gained or lost its
    // sizes meanwhile. Then all three fields come from `after`, as a new plain price would
    // otherwise meet sizes its author never saw.
    if (std::ranges::none_of(pricing, isChanged) || isSized(stored) == isSized(before))
        return dish;
    for (const char *key : pricing) {
        // Erased first, or a field that `after` lacks would stay behind from the stored dish.
        dish.stable_erase(key);
        if (const Json *value = after.if_contains(key))
            dish[key] = *value;
    }
    return dish;
}

// Gives null for "dst", which has no dot, so that both callers pass over it.
static const JsonObject *recordAt(const JsonObject &menu, std::string_view key)
{
    const size_t dot = key.find('.');
    return dot == key.npos ? nullptr : objectAt(groupAt(menu, key.substr(0, dot)), key.substr(dot + 1));
}

JsonObject replacedBy(const JsonObject &patch, const JsonObject &menu)
{
    JsonObject replaced;
    for (const auto &entry : patch)
        if (const JsonObject *record = recordAt(menu, entry.key()))
            replaced[entry.key()] = *record;
    return replaced;
}

JsonObject rebasedPatch(JsonObject patch, const JsonObject &replaced, const JsonObject &menu)
{
    for (auto &entry : patch) {
        const std::string_view key = entry.key();
        const JsonObject *now = recordAt(menu, key), *before = objectAt(replaced, key), *after = entry.value().if_object();
        // A new record, a removal and a record that is gone by now have nothing to merge with:
        // they stay as the patch has them.
        if (now && before && after)
            entry.value() = key.starts_with("d.") ? changedDish(*now, *before, *after) : changedRecord(*now, *before, *after);
    }
    return patch;
}

// Works on its own copy, so a throw halfway leaves the caller's menu whole. The keys must have
// passed menuPatchProblem, for one without a dot would serve as section and id at once.
JsonObject applyMenuPatch(JsonObject menu, const JsonObject &patch)
{
    for (const auto &entry : patch) {
        const std::string_view key = entry.key();
        if (key == "dst") {
            menu["dst"] = entry.value();
            continue;
        }
        const size_t dot = key.find('.');
        const std::string_view section = key.substr(0, dot), id = key.substr(dot + 1);
        Json &records = menu[section];
        if (records.is_null())
            records.emplace_object();
        if (!records.is_object())
            throw JsonProblem("\"" + std::string(section) + "\" of the menu holds no records");
        JsonObject &byId = records.get_object();
        if (entry.value().is_null())
            byId.stable_erase(id);
        else
            byId[id] = entry.value();
        // Removing the last record, or one from a section that didn't exist, leaves no empty
        // object in the document.
        if (byId.empty())
            menu.stable_erase(section);
    }
    return menu;
}
