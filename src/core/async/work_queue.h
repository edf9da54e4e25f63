#pragma once
// Slow work on a thread of its own: one piece after another, in the order of the calls.
#include "core/async/on_worker.h"
#include "core/errors/errors.h"

class WorkQueue {
public:
    WorkQueue();
    ~WorkQueue() { close(); }

    template <class Work>
    Task<std::invoke_result_t<Work &>> run(Work work)
    {
        if (m_isClosed)
            throw SessionOver();
        co_return co_await onWorker(std::move(work), &m_thread);
    }

    // Accepted work is finished and everyone who waits is told, after `last` has run. Later calls end with SessionOver.
    void close(const std::function<void()> &last = [] {});

private:
    QThreadPool m_thread;
    bool m_isClosed = false;
};
