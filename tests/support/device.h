#pragma once
// A till without screens, for tests of its services: a database, a clock and secrets of its own, and a server's address.
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/env.h"
#include "core/providers.h"
#include "core/storage/token_store.h"
#include <QTemporaryDir>
#include <atomic>

class Device {
public:
    explicit Device(const QUrl &server, const QString &databaseFile = {});   // new, unless there is such a file

    // Runs now on the database.
    template <class F>
    auto run(F work) { return waitFor(providers.get<AppDatabase>()->transaction(std::move(work))); }
    template <class T>
    std::shared_ptr<T> get() { return providers.get<T>(); }
    void holdTokens(const QString &accessToken = "access");   // as after a sign-in

private:
    QTemporaryDir m_dir;

public:
    std::atomic<qint64> now = 1'800'000'000'000;   // milliseconds; tests turn it on, or back
    std::atomic<qint64> wrong = 0;                 // by which somebody has set it ahead
    std::atomic<qint64> started = 1'700'000'000'000;                               // when the computer did
    Providers providers;
};
