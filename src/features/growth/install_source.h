#pragma once
// Where this installation came from. The cloud account is told once for each person who signs in here.
#include "core/db/app_database.h"
#include "core/env.h"
#include "core/json/json.h"
#include "core/network/api_client.h"

struct InstallInfo {
    QString plat = Env::platform;
    std::optional<QString> referrer = {}, store = {}, installVersion = {};
    std::optional<qint64> clickTs = {}, installTs = {};

    static std::optional<InstallInfo> fromJson(const JsonObject &json);
    JsonObject toJson() const;
    JsonObject acq() const;                     // what the cloud account is told
    std::optional<QString> refCode() const;     // of who recommended us
    bool operator==(const InstallInfo &) const = default;
};

class InstallSource : public std::enable_shared_from_this<InstallSource> {
public:
    explicit InstallSource(std::shared_ptr<AppDatabase> database) : m_database(std::move(database)) {}
    static std::shared_ptr<InstallSource> build(Providers &providers);

    Task<InstallInfo> load();                   // written down at the first call
    Task<> markSent(QString accountId);         // signing up has told it already
    Task<> sendIfNeeded(QString accountId, std::shared_ptr<ApiClient> api);   // never fails; the next start tries again

private:
    std::shared_ptr<AppDatabase> m_database;
};
