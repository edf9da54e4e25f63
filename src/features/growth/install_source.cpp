/*
 * Keeps one record of this installation's origin in the key-value store and reports it to the
 * cloud account. storedInfo() reads or creates the record, and both load() and sendIfNeeded() go
 * through it inside a transaction. A flag for each account, set by markSent(), keeps
 * sendIfNeeded() from reporting again.
 */
#include "features/growth/install_source.h"
#include "core/db/key_values.h"
#include "core/providers.h"
#include "features/growth/referral_code.h"

namespace {

const QString recordKey = QStringLiteral("acq");

// The account is part of the key, so a second person who signs in on this device is still
// reported: account "A1" has the flag "acqSent:A1".
QString sentKey(const QString &accountId) { return "acqSent:" + accountId; }

std::optional<QString> filledText(const JsonObject &json, std::string_view key)
{
    const QString text = textAt(json, key).value_or(QString()).trimmed();
    return text.isEmpty() ? std::nullopt : std::optional(text);
}

std::optional<qint64> positiveNumber(const JsonObject &json, std::string_view key)
{
    const auto number = wholeAt(json, key);
    // An empty optional compares below every number, so a missing value fails this test too.
    // toJson() passes 0 for an unknown time, which must read back as none.
    return number > 0 ? number : std::nullopt;
}

InstallInfo storedInfo(Tx &tx)
{
    // A stored record without "plat" is treated like a missing one and overwritten with the
    // defaults below.
    if (const auto text = getValue(tx, recordKey))
        if (const auto info = InstallInfo::fromJson(parseJsonObject(text->toStdString())))
            return *info;
    const InstallInfo info;
    setValue(tx, recordKey, QString::fromStdString(writeJson(info.toJson())));
    return info;
}

}

std::optional<InstallInfo> InstallInfo::fromJson(const JsonObject &json)
{
    const auto plat = textAt(json, "plat");
    if (!plat)
        return std::nullopt;
    return InstallInfo{.plat = *plat, .referrer = filledText(json, "referrer"), .store = filledText(json, "store"),
                       .installVersion = filledText(json, "installVersion"), .clickTs = positiveNumber(json, "clickTs"),
                       .installTs = positiveNumber(json, "installTs")};
}

JsonObject InstallInfo::toJson() const
{
    JsonObject json{{"plat", jsonText(plat)}};
    putText(json, "referrer", referrer);
    putText(json, "store", store);
    putWhole(json, "clickTs", clickTs.value_or(0));
    putWhole(json, "installTs", installTs.value_or(0));
    putText(json, "installVersion", installVersion);
    return json;
}

JsonObject InstallInfo::acq() const
{
    // Unlike toJson(), this leaves out version and times, and names an unknown referrer or store
    // as an explicit null.
    return {{"referrer", jsonOrNull(referrer)}, {"plat", jsonText(plat)}, {"store", jsonOrNull(store)}};
}

std::optional<QString> InstallInfo::refCode() const
{
    return refCodeFrom(referrer.value_or(QString()));
}

std::shared_ptr<InstallSource> InstallSource::build(Providers &providers)
{
    return std::make_shared<InstallSource>(providers.get<AppDatabase>());
}

Task<InstallInfo> InstallSource::load()
{
    // Holds the object until the coroutine ends, since the caller may let go of it while the
    // transaction is awaited.
    const auto self = shared_from_this();
    co_return co_await m_database->transaction(storedInfo);
}

Task<> InstallSource::markSent(QString accountId)
{
    const auto self = shared_from_this();
    const auto mark = [accountId](Tx &tx) { setValue(tx, sentKey(accountId), QStringLiteral("1")); };
    co_await m_database->transaction(mark);
}

Task<> InstallSource::sendIfNeeded(QString accountId, std::shared_ptr<ApiClient> api)
{
    const auto self = shared_from_this();
    // The flag and the record are read in one transaction; no value means this account has been
    // told.
    const auto unsent = [accountId](Tx &tx) { return getValue(tx, sentKey(accountId)) ? std::nullopt : std::optional(storedInfo(tx)); };
    try {
        const std::optional<InstallInfo> info = co_await m_database->transaction(unsent);
        if (!info)
            co_return;
        // The flag is set only after the post has succeeded. If the post throws, the flag stays
        // unset and a later call tries again; if setting the flag fails, the account is told twice
        // rather than not at all.
        co_await api->post(QStringLiteral("/v1/account/acq"), info->acq());
        co_await markSent(accountId);
    } catch (const std::exception &e) {
        qWarning("Could not report where this installation came from: %s", e.what());
    }
}
