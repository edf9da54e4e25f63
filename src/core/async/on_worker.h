#pragma once
// Slow work that needs nothing but what it is given, such as decoding a photo, on another thread.
//     const QImage photo = co_await onWorker([bytes] { return QImage::fromData(bytes); });
#include "core/async/task.h"
#include <QCoreApplication>
#include <QThreadPool>
#include <future>

class OnWorker {
public:
    OnWorker(QThreadPool &workers, std::function<void()> work) : m_workers(workers), m_work(std::move(work)) {}
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> waiting)
    {
        m_workers.start([this, waiting, home = qApp] {
            m_work();
            QMetaObject::invokeMethod(home, [waiting] { waiting.resume(); }, Qt::QueuedConnection);
        });
    }
    void await_resume() const noexcept {}

private:
    QThreadPool &m_workers;
    std::function<void()> m_work;
};

// Gives the result, or throws what the work threw.
template <class Work>
Task<std::invoke_result_t<Work &>> onWorker(Work work, QThreadPool *workers = QThreadPool::globalInstance())
{
    std::packaged_task<std::invoke_result_t<Work &>()> job(std::move(work));
    auto result = job.get_future();
    auto running = OnWorker(*workers, [&job] { job(); });
    co_await running;
    co_return result.get();
}
