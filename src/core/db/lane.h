#pragma once
// Threads of the database: each runs jobs in order on a connection of its own and brings the results home.
#include "core/db/tx.h"
#include "core/errors/errors.h"
#include <QObject>
#include <condition_variable>
#include <coroutine>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

class Lane {
public:
    using Open = std::function<std::unique_ptr<SQLite::Database>()>;
    using Job = std::function<void(Tx *tx, std::exception_ptr failedToOpen)>;

    Lane(Open open, Clock clock);   // opens with the first job, and tries again with the next one if that fails
    ~Lane() { stop(); }
    bool post(Job job);         // false once stopped
    void stop();                // finishes what was accepted
    bool isHere() const { return std::this_thread::get_id() == m_thread.get_id(); }

private:
    void loop();
    void run(const Job &job);

    Open m_open;
    Clock m_clock;
    std::unique_ptr<SQLite::Database> m_database;
    std::unique_ptr<Tx> m_tx;
    std::mutex m_mutex;
    std::condition_variable m_wake;
    std::deque<Job> m_jobs;
    bool m_stopped = false;
    std::thread m_thread;
};

// Brings finished work back to the thread it was asked from. (Own queue and lock: the thread sanitizer can't see
// into Qt's, and would report every QMetaObject::invokeMethod between threads.)
class Home : public QObject {
public:
    void post(std::function<void()> job);

protected:
    bool event(QEvent *event) override;

private:
    std::mutex m_mutex;
    std::deque<std::function<void()>> m_jobs;
};

// Waits for `work` on a lane; resumes where it waited, with the result or with the very exception thrown.
template <class F>
class OnLane {
    using R = std::invoke_result_t<F &, Tx &>;
    using Stored = std::conditional_t<std::is_void_v<R>, char, R>;

public:
    OnLane(Lane &lane, Home &home, F work) : m_lane(lane), m_home(home), m_work(std::move(work)) {}
    bool await_ready() const noexcept { return false; }
    bool await_suspend(std::coroutine_handle<> waiting)
    {
        if (m_lane.isHere())
            throw std::logic_error("a transaction waits for another: pass it the Tx instead");
        const bool accepted = m_lane.post([this, waiting](Tx *tx, std::exception_ptr failedToOpen) {
            m_error = failedToOpen;
            if (tx)
                runOn(*tx);
            m_home.post([waiting] { waiting.resume(); });
        });
        if (!accepted)
            m_error = std::make_exception_ptr(SessionOver());
        return accepted;
    }
    R await_resume()
    {
        if (m_error)
            std::rethrow_exception(std::exchange(m_error, nullptr));
        if constexpr (!std::is_void_v<R>)
            return std::move(*m_result);
    }

private:
    void runOn(Tx &tx)
    {
        try {
            if constexpr (std::is_void_v<R>)
                m_work(tx);
            else
                m_result.emplace(m_work(tx));
        } catch (...) {
            m_error = std::current_exception();
        }
    }

    Lane &m_lane;
    Home &m_home;
    F m_work;
    std::optional<Stored> m_result;
    std::exception_ptr m_error;
};
