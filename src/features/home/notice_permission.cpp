/*
 * Limits how often people are told about notifications and asked to allow them. The counts are
 * kept as JSON under one key of the app database: beginToExplain() raises one, ask() the other,
 * and the checks read both. The coroutines hold a shared pointer to their object so that it
 * outlives their waits, which needs an object that a shared_ptr owns.
 */
#include "features/home/notice_permission.h"
#include "core/async/question.h"
#include "core/clock.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "core/json/json.h"
#include "core/providers.h"
#include "features/home/owner_summary.h"
#include "platform/notifications.h"

static const QString key = QStringLiteral("notify.asked");
static constexpr qint64 fourDays = 4 * 24 * 3600'000LL;

AskedForNotices AskedForNotices::decode(const std::optional<QString> &stored)
{
    if (!stored)
        return {};
    const auto json = parseJson(stored->toStdString());
    // Counting one request leaves one more before only the settings help.
    if (!json || !json->is_object())
        return {.bySystem = 1};              // it was asked, who knows how often
    const JsonObject &object = json->get_object();
    const auto count = [&object](const char *name) { return int(wholeAt(object, name).value_or(0)); };
    return {.explained = count("n"), .lastExplained = wholeAt(object, "at"), .bySystem = count("sys")};
}

QString AskedForNotices::encode() const
{
    JsonObject json{{"n", explained}};
    // Left out when there is none, so that decode() gives back nothing instead of the time 0.
    if (lastExplained)
        json["at"] = *lastExplained;
    json["sys"] = bySystem;
    return QString::fromStdString(writeJson(json));
}

bool AskedForNotices::mayExplainUnasked(qint64 now) const
{
    // After a first explanation on day 0 the next may come on day 4. Three explanations, or two
    // requests by the system, end it for good.
    return bySystem < 2 && explained < 3 && (!lastExplained || now - *lastExplained >= fourDays);
}

std::shared_ptr<NoticePermission> NoticePermission::build(Providers &providers)
{
    return std::make_shared<NoticePermission>(providers);
}

NoticePermission::NoticePermission(Providers &providers)
    : m_database(providers.get<AppDatabase>()), m_system(providers.get<Notifications>()), m_clock(providers.get<Clock>())
{
}

bool NoticePermission::isGiven() const
{
    return m_system->areAllowed();
}

Task<AskedForNotices> NoticePermission::asked()
{
    const auto self = shared_from_this();
    co_return co_await m_database->read([](Tx &tx) { return AskedForNotices::decode(getValue(tx, key)); });
}

Task<bool> NoticePermission::mayExplainUnasked()
{
    const auto self = shared_from_this();
    if (isGiven())
        co_return false;
    const auto read = [now = m_clock->milliseconds()](Tx &tx) {
        return notifyPrefs(tx).wantsAny() && AskedForNotices::decode(getValue(tx, key)).mayExplainUnasked(now);
    };
    co_return co_await m_database->read(read);
}

Task<AskedForNotices> NoticePermission::beginToExplain()
{
    const auto self = shared_from_this();
    const auto count = [now = m_clock->milliseconds()](Tx &tx) {
        // Reading and writing share a transaction, so that no count is lost in between. The number
        // of system requests is carried over as it was.
        const AskedForNotices before = AskedForNotices::decode(getValue(tx, key));
        setValue(tx, key, AskedForNotices{before.explained + 1, now, before.bySystem}.encode());
        return before;
    };
    co_return co_await m_database->transaction(count);
}

Task<bool> NoticePermission::ask()
{
    const auto self = shared_from_this();
    if (isGiven())
        co_return true;
    // False here says that nothing is allowed yet: what the person then changes in the settings
    // shows in a later isGiven().
    if ((co_await asked()).isUpToSettings()) {
        m_system->openSettings();
        co_return false;
    }
    const auto show = [system = m_system](std::unique_ptr<Question> question) {
        // The question has to live until the person answers, so the callback takes over its
        // ownership. deleteLater() frees it from the event loop, after answer() has returned.
        Question *const asked = question.release();
        system->askPerson(asked, [asked](bool isAllowed) {
            asked->answer(isAllowed);
            asked->deleteLater();
        });
    };
    const bool isAllowed = (co_await ::ask(show)).toBool();
    // Counted once the answer is there, be it yes or no. The stored value is read afresh, since an
    // explanation may have been counted while the person was thinking.
    const auto count = [](Tx &tx) {
        AskedForNotices asked = AskedForNotices::decode(getValue(tx, key));
        ++asked.bySystem;
        setValue(tx, key, asked.encode());
    };
    co_await m_database->transaction(count);
    co_return isAllowed;
}

Task<> NoticePermission::askIfNeeded()
{
    const auto self = shared_from_this();
    // Unlike ask(), this doesn't open the settings once the system has asked twice.
    if (!isGiven() && !(co_await asked()).isUpToSettings())
        co_await ask();
}
