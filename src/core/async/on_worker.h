#pragma once
// Slow work that needs nothing but what it is given, such as decoding a photo, on another thread.
//     const QImage photo = co_await onWorker([bytes] { return QImage::fromData(bytes); });
#include "core/async/task.h"
#include <QCoreApplication>
#include <QThreadPool>
#include <optional>

template <class Work>
class OnWorker {
    using Result = std::invoke_result_t<Work &>;

public:
    explicit OnWorker(Work work) : m_work(std::move(work)) {}
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> waiting)
    {
        QThreadPool::globalInstance()->start([this, waiting, home = qApp] {
            try {
                m_result.emplace(m_work());
            } catch (...) {
                m_error = std::current_exception();
            }
            QMetaObject::invokeMethod(home, [waiting] { waiting.resume(); }, Qt::QueuedConnection);
        });
    }
    Result await_resume()
    {
        if (m_error)
            std::rethrow_exception(std::exchange(m_error, nullptr));
        return std::move(*m_result);
    }

private:
    Work m_work;
    std::optional<Result> m_result;
    std::exception_ptr m_error;
};

template <class Work>
Task<std::invoke_result_t<Work &>> onWorker(Work work)
{
    auto running = OnWorker<Work>(std::move(work));
    co_return co_await running;
}
