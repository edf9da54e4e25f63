/*
 * Brings together the PIN in this device's database and the server's side of security: approvals,
 * the audit list and signed-in devices. PIN checks go through waitLeft() first and then into a
 * transaction, and noted() keeps the end of a new wait in memory. Two clocks take part: the stored
 * end of a wait uses Clock, the one in memory RunningClock, which keeps its pace when somebody
 * changes the time. The coroutines that use members after a suspension hold a pointer to the
 * repository, so it outlives them.
 */
#include "features/security/security_repository.h"
#include "core/db/app_database.h"
#include "core/providers.h"
#include <QUrl>

namespace {

QString inPath(const QString &id)
{
    // An id is encoded so that it stays one piece of the path: "a/b" becomes "a%2Fb".
    return QString::fromLatin1(QUrl::toPercentEncoding(id));
}

QString pathOf(const QString &restaurantId, const char *what)
{
    return "/v1/restaurants/" + inPath(restaurantId) + what;
}

template <class Use>
void eachObject(const JsonObject &reply, const char *list, Use use)
{
    // A missing list counts as an empty one, and members that aren't objects are passed over.
    const Json *members = reply.if_contains(list);
    if (!members || !members->is_array())
        return;
    for (const Json &member : members->get_array())
        if (const JsonObject *object = member.if_object())
            use(*object);
}

}

SignedInDevice SignedInDevice::fromJson(const JsonObject &json)
{
    // The flag is true just for a JSON true; a missing member or another type gives false.
    const Json *current = json.if_contains("current");
    return {.id = textAt(json, "id").value_or(QString()), .device = textAt(json, "device").value_or(QString()),
            .platform = textAt(json, "platform").value_or(QString()), .since = wholeAt(json, "since").value_or(0),
            .used = wholeAt(json, "used").value_or(0), .current = current && current->is_bool() && current->get_bool()};
}

std::shared_ptr<SecurityRepository> SecurityRepository::build(Providers &providers)
{
    return std::make_shared<SecurityRepository>(providers.get<ApiClient>(), providers.get<AppDatabase>(), *providers.get<Clock>(), *providers.get<RunningClock>());
}

SecurityRepository::SecurityRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<AppDatabase> database, Clock clock, RunningClock running)
    : m_api(std::move(api)), m_database(std::move(database)), m_clock(std::move(clock)), m_running(std::move(running))
{
}

Task<PinPolicy> SecurityRepository::policy()
{
    co_return co_await m_database->transaction(&storedPinPolicy);
}

Task<> SecurityRepository::savePolicy(PinPolicy policy)
{
    co_await m_database->transaction([policy](Tx &tx) { storePinPolicy(tx, policy); });
}

Task<std::optional<int>> SecurityRepository::pinLength()
{
    // The colons are needed: inside the class the plain name means this method, not the function
    // of the pin store.
    co_return co_await m_database->transaction(&::pinLength);
}

PinCheck SecurityRepository::noted(PinCheck check)
{
    // 0 means that no wait is running and is different from an empty m_waitEnds, which means that
    // the database hasn't been asked yet.
    m_waitEnds = check.wait > 0 ? m_running.milliseconds() + check.wait : 0;
    return check;
}

Task<qint64> SecurityRepository::waitLeft()
{
    const auto self = shared_from_this();
    if (!m_waitEnds) {
        const qint64 left = co_await m_database->transaction([now = m_clock.milliseconds()](Tx &tx) { return storedPinWait(tx, now); });
        // While the database was being read, a wrong PIN may have started a new wait; without this
        // second look, the older answer would overwrite it.
        if (!m_waitEnds)
            m_waitEnds = m_running.milliseconds() + left;
    }
    // An end in the past gives 0, so the stored end needn't be cleared when a wait is over.
    co_return std::max(0LL, *m_waitEnds - m_running.milliseconds());
}

Task<PinCheck> SecurityRepository::verifyPin(QString pin)
{
    const auto self = shared_from_this();
    // A try during a wait is turned away before the PIN is compared: even the right one gets Wait,
    // and the count stays as it is.
    if (const qint64 left = co_await waitLeft())
        co_return PinCheck{.result = PinCheck::Wait, .wait = left};
    co_return noted(co_await m_database->transaction([pin, now = m_clock.milliseconds()](Tx &tx) { return checkPin(tx, now, pin); }));
}

Task<bool> SecurityRepository::matchesQuietly(QString pin)
{
    const auto self = shared_from_this();
    // During a wait this answers false for the right PIN too, so typing can't get around the wait.
    if (co_await waitLeft())
        co_return false;
    co_return co_await m_database->transaction([pin](Tx &tx) { return pinMatchesQuietly(tx, pin); });
}

Task<PinCheck> SecurityRepository::recordWrongPin()
{
    const auto self = shared_from_this();
    // Counts a miss without comparing anything here, for a PIN that was found wrong elsewhere. It
    // shares the count and the waits with verifyPin().
    co_return noted(co_await m_database->transaction([now = m_clock.milliseconds()](Tx &tx) { return countWrongPin(tx, now); }));
}

Task<> SecurityRepository::setPin(QString restaurantId, QString pin)
{
    const auto self = shared_from_this();
    if (!isPin(pin))
        throw ValidationException("A PIN has 4 to 6 digits.");
    // The server comes first: if the request throws, this device keeps its old PIN. The order is
    // the same in clearPin().
    co_await m_api->post(pathOf(restaurantId, "/pin"), JsonObject{{"pin", jsonText(pin)}});
    co_await m_database->transaction([pin, now = m_clock.milliseconds()](Tx &tx) { storePin(tx, now, pin); });
    // storePin() has cleared the stored wait; the copy in memory has to go with it, or the new PIN
    // would be refused until the old wait ends.
    m_waitEnds = 0;
}

Task<> SecurityRepository::clearPin(QString restaurantId)
{
    const auto self = shared_from_this();
    co_await m_api->del(pathOf(restaurantId, "/pin"));
    co_await m_database->transaction(&removePin);
    m_waitEnds = 0;
}

Task<Approval> SecurityRepository::approve(QString restaurantId, QString act, QString pin)
{
    const auto self = shared_from_this();
    // The PIN is judged by the server and not compared with the one stored here, so misses in this
    // call don't touch this device's count.
    const JsonObject reply = co_await m_api->post(pathOf(restaurantId, "/approvals"), JsonObject{{"act", jsonText(act)}, {"pin", jsonText(pin)}});
    const auto id = textAt(reply, "id");
    // An approval without an id is treated as a failure; a missing name is tolerated and stays
    // empty.
    if (!id)
        throw UnknownAppException();
    co_return Approval{.id = *id, .name = textAt(groupAt(reply, "by"), "name").value_or(QString())};
}

Task<AuditPage> SecurityRepository::audit(QString restaurantId, qint64 before)
{
    const auto self = shared_from_this();
    // With 0 or less the list starts at its newest end; for more, the caller passes the "next" of
    // the page before.
    const QString after = before > 0 ? "&before=" + QString::number(before) : QString();
    const JsonObject reply = co_await m_api->get(pathOf(restaurantId, "/audit?limit=50") + after);
    AuditPage page{.rows = {}, .next = wholeAt(reply, "next")};
    eachObject(reply, "rows", [&page](const JsonObject &json) {
        // Rows without a time are dropped, so a page can hold fewer rows than were sent; whether
        // more follow is told by "next" and not by their number.
        if (auto row = AuditRow::fromJson(json))
            page.rows.push_back(std::move(*row));
    });
    co_return page;
}

Task<std::vector<SignedInDevice>> SecurityRepository::sessions()
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->get("/v1/sessions");
    std::vector<SignedInDevice> all;
    eachObject(reply, "sessions", [&all](const JsonObject &json) { all.push_back(SignedInDevice::fromJson(json)); });
    co_return all;
}

Task<> SecurityRepository::signOutDevice(QString sessionId)
{
    const auto self = shared_from_this();
    co_await m_api->del("/v1/sessions/" + inPath(sessionId));
}
