/*
 * Checks settings patches and applies them. The two are separate: applySettingsPatch() checks
 * nothing, so callers run settingsPatchProblem() on a patch first. The check refuses a key
 * together with another inside it, which keeps the resulting values independent of the order of
 * keys. Applying works on a copy and leaves the given document as it was.
 */
#include "features/settings/settings_patch.h"
#include <QRegularExpression>
#include <algorithm>
#include <cmath>

namespace {

bool isText(const Json &value)
{
    const auto text = textOf(value);
    return text && text->size() <= 1000;
}

bool isTextOrNumber(const Json &value)
{
    const auto number = numberOf(value);
    // JSON has no way to write infinity or NaN, so these are refused.
    return isText(value) || (number && std::isfinite(*number));
}

bool isValue(const Json &value)
{
    const JsonArray *list = value.if_array();
    // Lists may hold only texts and numbers, so they can't be nested. Null passes because it
    // deletes.
    return value.is_null() || isTextOrNumber(value) || (list && list->size() <= 100 && std::ranges::all_of(*list, isTextOrNumber));
}

bool isPath(const QString &key)
{
    // One to three parts, each of at most 12 characters and starting with a letter: "bd.st"
    // passes, "a.b.c.d" does not. Unlike "$", "\z" does not accept a line break at the end.
    static const QRegularExpression path(QStringLiteral("^[a-z][a-z0-9]{0,11}(\\.[a-z][a-z0-9]{0,11}){0,2}\\z"));
    return path.match(key).hasMatch();
}

// Sets or deletes what lies at the path. Objects that are empty afterwards go too.
void setPath(JsonObject &object, std::string_view path, const Json &value)
{
    const size_t dot = path.find('.');
    const std::string_view key = path.substr(0, dot);
    if (dot != path.npos) {
        // This creates a missing member, and a plain value in the way is replaced by an object. If
        // the patch only deletes something below, the object stays empty and is removed again at
        // the end.
        Json &child = object[key];
        if (!child.is_object())
            child = JsonObject();
        setPath(child.get_object(), path.substr(dot + 1), value);
        if (!child.get_object().empty())
            return;
    } else if (!value.is_null()) {
        object[key] = value;
        return;
    }
    // Reached for a null, or when the child has become empty. Since each level does this on its
    // way back, a whole chain of empty objects disappears.
    if (const auto member = object.find(key); member != object.end())
        object.stable_erase(member);
}

}

std::optional<QString> settingsPatchProblem(const JsonObject &patch)
{
    if (patch.empty())
        return QStringLiteral("patch is empty");
    if (patch.size() > 50)
        return QStringLiteral("patch has more than 50 keys");
    for (const auto &entry : patch) {
        const std::string inside = std::string(entry.key()) + '.';
        const QString key = QString::fromStdString(entry.key());
        if (!isPath(key))
            return QStringLiteral("bad key \"%1\"").arg(key);
        if (!isValue(entry.value()))
            return QStringLiteral("bad value for \"%1\"").arg(key);
        // The dot at the end of the prefix lets "bd" and "bdx" stand together, while "bd" and
        // "bd.st" collide.
        if (std::ranges::any_of(patch, [&](const auto &other) { return other.key().starts_with(inside); }))
            return QStringLiteral("\"%1\" and a key inside it are in the same patch").arg(key);
    }
    return std::nullopt;
}

JsonObject applySettingsPatch(const JsonObject &settings, const JsonObject &patch)
{
    JsonObject changed = settings;
    for (const auto &entry : patch)
        setPath(changed, entry.key(), entry.value());
    return changed;
}
