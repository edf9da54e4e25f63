#pragma once
// What may go wrong between a till and its cloud account, on a test's demand.
#include "cloud/http/exchange.h"
#include <QRegularExpression>
#include <chrono>
#include <vector>

namespace cloud {

struct Fault {
    std::chrono::milliseconds delay = {};   // before the reply goes out
    int status = 0;                         // fails or refuses in place of the account, which never sees the request
    QString code = {}, message = {};
    bool portal = false;                    // a public network answers with its own page
    bool cut = false;                       // the connection breaks before the request has arrived …
    bool dropReply = false;                 // … or after it was carried out

    static Fault fromJson(const JsonObject &json);
    std::optional<Reply> reply() const;     // what comes in place of the account's own
};

class Faults {
public:
    static constexpr int always = -1;

    // "/v1/restaurants/*/settings": a * stands for anything. The first that fits a request is used, and used up.
    void add(const QString &path, Fault fault, int times = 1);
    void clear() { m_planned.clear(); }
    Fault take(const QString &path);

private:
    struct Planned {
        QRegularExpression path;
        Fault fault;
        int times;
    };
    std::vector<Planned> m_planned;
};

}
