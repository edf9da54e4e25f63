#pragma once
// Push messages for the person at this device. No service brings any to this build yet; whichever does fills this.
#include "core/json/json.h"
#include <QObject>
#include <memory>

class Providers;

struct PushMessage {
    JsonObject data;
    QStringList shown = {};                  // title and text, if the phone shows them
};

class PushTaps : public QObject {
    Q_OBJECT
public:
    static std::shared_ptr<PushTaps> build(Providers &) { return std::make_shared<PushTaps>(); }

    std::optional<PushMessage> opening;      // a tap on it started the program

signals:
    void arrived(const PushMessage &message);        // while somebody looks at the program
};
