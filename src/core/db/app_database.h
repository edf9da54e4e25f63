#pragma once
// The till's one SQLite file. Writes run whole on one thread, live values and long reports on two others, so that
// neither holds up a sale. What was reported as saved survives a power cut, and is in the file that the next start opens.
#include "core/async/task.h"
#include "core/db/live.h"

class AppDatabase {
public:
    static constexpr int schemaVersion = 3;

    explicit AppDatabase(const QString &file, const Clock &clock = {});   // opened with the first statement
    ~AppDatabase();

    // Runs whole on the writer: all of it is stored, or nothing. Also for a read that must see earlier writes.
    template <class F>
    [[clang::coro_wrapper]] Task<std::invoke_result_t<F &, Tx &>> transaction(F action);

    // Runs on one steady picture of the data. Long ones go to `report`, so that live values don't wait for them.
    template <class F>
    [[clang::coro_wrapper]] Task<std::invoke_result_t<F &, Tx &>> read(F query);
    template <class F>
    [[clang::coro_wrapper]] Task<std::invoke_result_t<F &, Tx &>> report(F query);

    // Runs now and after each commit that touches one of the topics, for as long as somebody holds the result.
    template <class F>
    std::shared_ptr<Live<std::invoke_result_t<F &, Tx &>>> watch(Topics topics, F query);

    void refreshAll();   // as many go by the time, which was set

    // Accepted work is finished and everyone who waits is told; later calls end with SessionOver.
    void close();

private:
    static void begin(Tx &tx, const char *how);
    void commit(Tx &tx);
    static void rollBack(Tx &tx);
    [[noreturn]] static void fail();                     // tells a full disk or damaged file in plain words
    template <class F>
    auto whole(F &action, Tx &tx, const char *how);
    template <class F>
    Task<std::invoke_result_t<F &, Tx &>> on(Lane &lane, F action, const char *how);
    void committed(const Topics &touched);
    void refresh(const std::function<bool(const Topics &)> &isConcerned);

    Home m_home;                                         // lives on the UI thread
    Lane m_writer, m_reader, m_reports;
    std::vector<std::weak_ptr<LiveBase>> m_live;
};

template <class F>
auto AppDatabase::whole(F &action, Tx &tx, const char *how)
{
    try {
        begin(tx, how);
        if constexpr (std::is_void_v<std::invoke_result_t<F &, Tx &>>) {
            action(tx);
            commit(tx);
        } else {
            auto result = action(tx);
            commit(tx);
            return result;
        }
    } catch (...) {
        rollBack(tx);
        fail();
    }
}

template <class F>
Task<std::invoke_result_t<F &, Tx &>> AppDatabase::on(Lane &lane, F action, const char *how)
{
    auto job = [this, &action, how](Tx &tx) { return whole(action, tx, how); };
    auto waiting = OnLane(lane, m_home, std::move(job));
    co_return co_await waiting;
}

template <class F>
[[clang::coro_wrapper]] Task<std::invoke_result_t<F &, Tx &>> AppDatabase::transaction(F action)
{
    return on(m_writer, std::move(action), "BEGIN IMMEDIATE");
}

template <class F>
[[clang::coro_wrapper]] Task<std::invoke_result_t<F &, Tx &>> AppDatabase::read(F query)
{
    return on(m_reader, std::move(query), "BEGIN");
}

template <class F>
[[clang::coro_wrapper]] Task<std::invoke_result_t<F &, Tx &>> AppDatabase::report(F query)
{
    return on(m_reports, std::move(query), "BEGIN");
}

template <class F>
std::shared_ptr<Live<std::invoke_result_t<F &, Tx &>>> AppDatabase::watch(Topics topics, F query)
{
    using Value = Live<std::invoke_result_t<F &, Tx &>>;
    auto live = std::make_shared<Value>();
    live->m_topics = std::move(topics);
    live->m_query = std::make_shared<typename Value::Query>([this, query = std::move(query)](Tx &tx) mutable { return whole(query, tx, "BEGIN"); });
    live->m_lane = &m_reader;
    live->m_home = &m_home;
    m_live.push_back(live);
    live->refresh();
    return live;
}
