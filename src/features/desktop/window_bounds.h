#pragma once
// Where the till's window stood when it was last used, as this device keeps it.
#include <QRect>
#include <QString>
#include <optional>

class Tx;

struct WindowBounds {
    QRect rectangle;   // that of the window when it is not maximised
    bool maximised = false;

    static std::optional<WindowBounds> fromJson(const QString &text);   // nothing when unreadable or too small
    QString toJson() const;
    bool operator==(const WindowBounds &) const = default;
};

std::optional<WindowBounds> storedWindowBounds(Tx &tx);
void storeWindowBounds(Tx &tx, const WindowBounds &bounds);
