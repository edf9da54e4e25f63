/*
 * Turns window bounds into a small JSON text and back, and keeps that text under one key of the
 * database. What cannot be used on reading gives no bounds instead of an error.
 */
#include "features/desktop/window_bounds.h"
#include "core/db/key_values.h"
#include "core/json/json.h"

static const QString key = QStringLiteral("win.bounds");

std::optional<WindowBounds> WindowBounds::fromJson(const QString &text)
{
    const JsonObject json = parseJsonObject(text.toStdString());
    const auto x = wholeAt(json, "x"), y = wholeAt(json, "y"), width = wholeAt(json, "w"), height = wholeAt(json, "h");
    // All four numbers are needed. 512×320 is the smallest size accepted; 500×600 gives nothing
    // because of its width.
    if (!x || !y || !width || !height || *width < 512 || *height < 320)
        return std::nullopt;
    const Json *maximised = memberOf(json, "max");
    // Only a JSON true counts; a missing "max" or a number means not maximised.
    return WindowBounds{QRect(int(*x), int(*y), int(*width), int(*height)), maximised && *maximised == Json(true)};
}

QString WindowBounds::toJson() const
{
    const JsonObject json = {{"x", rectangle.x()}, {"y", rectangle.y()}, {"w", rectangle.width()}, {"h", rectangle.height()}, {"max", maximised}};
    return QString::fromStdString(writeJson(json));
}

std::optional<WindowBounds> storedWindowBounds(Tx &tx)
{
    const auto text = getValue(tx, key);
    return text ? WindowBounds::fromJson(*text) : std::nullopt;
}

void storeWindowBounds(Tx &tx, const WindowBounds &bounds)
{
    setValue(tx, key, bounds.toJson());
}
