/*
 * Plays a desktop's message bubbles: keeps the text of each by its id and signals when one is
 * closed.
 */
#include "support/desktop_services.h"

uint Bubbles::Notify(const QString &, uint replaces, const QString &, const QString &title, const QString &body, const QStringList &, const QVariantMap &, int)
{
    // 0 asks for a new bubble: with none shown it gets 41, with one shown 42.
    const uint id = replaces ? replaces : uint(41 + shown.size());
    shown[id] = title + ": " + body;
    return id;
}

void Bubbles::CloseNotification(uint id)
{
    shown.remove(id);
    emit NotificationClosed(id, 3);
}

#include "moc_desktop_services.cpp"
