/*
 * Records notifications in a map by id, where a test can read them: showing an id again replaces
 * its text.
 */
#pragma once
// The desktop's notifications, as a test sees them.
#include "platform/notifications.h"

class PlayedDesktop : public Notifications {
public:
    std::map<int, QString> shown;            // "title: body"
    bool isAllowed = true;

    void show(int id, const QString &title, const QString &body) override { shown[id] = title + ": " + body; }
    void cancel(int id) override { shown.erase(id); }
    void find(QObject *, std::function<void(bool isThere)> then) override { then(true); }
    bool areAllowed() const override { return isAllowed; }
    // The person says yes, even after a test has set isAllowed to false, and the answer comes
    // before this returns.
    void askPerson(QObject *, std::function<void(bool isAllowed)> then) override { then(isAllowed = true); }
};
