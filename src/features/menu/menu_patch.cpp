#include "features/menu/menu_patch.h"
#include <QRegularExpression>

std::optional<QString> menuPatchProblem(const JsonObject &patch)
{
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
        if (byId.empty())
            menu.stable_erase(section);
    }
    return menu;
}
