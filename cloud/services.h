#pragma once
// What the calls share beside the stored data. Codes and secrets that soon expire live only here.
#include "cloud/codes/one_time_codes.h"
#include "cloud/codes/pc_sign_ins.h"
#include "cloud/codes/sms_service.h"
#include "cloud/http/faults.h"
#include "cloud/store/sessions.h"

namespace cloud {

struct Services {
    Services(const Clock &clock, Say say) : clock(clock), codes(clock, std::move(say)), pcSignIns(clock) {}
    Services(const Services &) = delete;

    // A rider is there now, as their phone tells it or the demo plays it.
    void place(const QString &restaurantId, JsonObject position)
    {
        riders[restaurantId][textAt(position, "u").value_or(QString())] = position;
        position["t"] = "pos";
        moves.emplace_back(restaurantId, std::move(position));
    }

    Clock clock;
    QUrl address = {};                                               // of this server
    OneTimeCodes codes;
    SmsService sms{codes};
    PcSignIns pcSignIns;
    Sessions sessions;
    Faults faults;
    std::map<QString, std::map<QString, JsonObject>> riders;         // by restaurant and person: where they are
    std::map<QString, std::pair<QString, QString>> locationRequests; // by secret: the restaurant, and the customer who is asked
    std::map<QString, QByteArray> downloads;                         // by name: installers of the program, and what is said about them
    std::vector<std::pair<QString, JsonObject>> moves;               // of riders, for connected devices after the call
};

}
