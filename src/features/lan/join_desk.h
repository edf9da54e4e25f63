#pragma once
// Devices without the host's key that ask to join, until somebody at the host answers or a minute has passed.
#include <QString>
#include <map>
#include <optional>
#include <variant>
#include <vector>

struct JoinRequest {
    QString id, device, name, deviceName, address;
    qint64 at = 0;

    QString label() const;                       // "Ravi (Kitchen tablet)"
    bool operator==(const JoinRequest &) const = default;
};

// `now` is the clock that nobody sets, in milliseconds.
class JoinDesk {
public:
    static constexpr qint64 requestLasts = 60'000;

    std::variant<JoinRequest, QString> ask(const QString &address, const QString &device, const QString &deviceName, const QString &name, qint64 now);   // or why not
    std::optional<JoinRequest> decide(const QString &id, bool isAllowed, qint64 now);
    std::vector<JoinRequest> expire(qint64 now);
    bool cancel(const QString &id);
    const std::vector<JoinRequest> &pending() const { return m_pending; }

private:
    void refuseForAWhile(const JoinRequest &request, qint64 now);

    std::vector<JoinRequest> m_pending;          // as they came
    std::map<QString, qint64> m_refused;         // devices and addresses, since when
    int m_count = 0;
};
