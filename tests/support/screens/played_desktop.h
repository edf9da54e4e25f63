#pragma once
// The desktop's notifications, as a test sees them.
#include "platform/notifications.h"

class PlayedDesktop : public Notifications {
public:
    std::map<int, QString> shown;            // "title: body"

    void show(int id, const QString &title, const QString &body) override { shown[id] = title + ": " + body; }
    void cancel(int id) override { shown.erase(id); }
    void find(QObject *, std::function<void(bool isThere)> then) override { then(true); }
};
