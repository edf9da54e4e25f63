#pragma once
// The till's database for what belongs to a session. What it accepts before that ends is stored, and lies before any wipe;
// after that its transactions end with SessionOver and touch nothing.
#include "core/db/app_database.h"
#include "core/providers.h"

class SessionDatabase {
public:
    static constexpr bool endsWithSession = true;

    SessionDatabase(std::shared_ptr<AppDatabase> database, std::shared_ptr<SessionMark> session)
        : m_database(std::move(database)), m_session(std::move(session)) {}
    static std::shared_ptr<SessionDatabase> build(Providers &providers)
    {
        return std::make_shared<SessionDatabase>(providers.get<AppDatabase>(), providers.session());
    }

    // Throws SessionOver also when the session ended meanwhile, though the work is stored then.
    template <class F>
    Task<std::invoke_result_t<F &, Tx &>> transaction(F work);

    template <class F>
    auto watch(Topics topics, F query) { return m_database->watch(std::move(topics), std::move(query)); }

    void check() const { m_session->check(); }   // after every other wait

private:
    std::shared_ptr<AppDatabase> m_database;
    std::shared_ptr<SessionMark> m_session;
};

template <class F>
Task<std::invoke_result_t<F &, Tx &>> SessionDatabase::transaction(F work)
{
    const auto session = m_session;
    session->check();
    if constexpr (std::is_void_v<std::invoke_result_t<F &, Tx &>>) {
        co_await m_database->transaction(std::move(work));
        session->check();
    } else {
        auto result = co_await m_database->transaction(std::move(work));
        session->check();
        co_return result;
    }
}
