#pragma once
// Work that would hold up the screen, on a thread of its own: one piece after another, in the order of the calls.
#include "core/async/task.h"
#include "core/db/lane.h"
#include <QThreadPool>
#include <future>

class WorkQueue {
public:
    WorkQueue();
    ~WorkQueue() { close(); }

    // `work` touches nothing that belongs to the screen. What it throws, the caller gets.
    template <class F>
    Task<std::invoke_result_t<F &>> run(F work)
    {
        std::packaged_task<std::invoke_result_t<F &>()> job(std::move(work));
        auto result = job.get_future();
        auto turn = Turn(*this, [&job] { job(); });
        co_await turn;
        co_return result.get();
    }

    // Accepted work is finished and everyone who waits is told, after `last` has run. Later calls end with SessionOver.
    void close(const std::function<void()> &last = [] {});

private:
    class Turn {
    public:
        Turn(WorkQueue &queue, std::function<void()> work) : m_queue(queue), m_work(std::move(work)) {}
        bool await_ready() const;
        void await_suspend(std::coroutine_handle<> waiting);
        void await_resume() const noexcept {}

    private:
        WorkQueue &m_queue;
        std::function<void()> m_work;
    };

    Home m_home;
    QThreadPool m_thread;
    bool m_isClosed = false;
};
