#include "core/async/work_queue.h"
#include <QCoreApplication>
#include <QEvent>

WorkQueue::WorkQueue()
{
    m_thread.setMaxThreadCount(1);
    m_thread.setExpiryTimeout(-1);   // work may keep things that belong to the thread
}

void WorkQueue::close(const std::function<void()> &last)
{
    if (std::exchange(m_isClosed, true))
        return;
    m_thread.start(last);
    m_thread.waitForDone();
    QCoreApplication::sendPostedEvents(&m_home, QEvent::User);   // resumes everyone whose work is done
}

bool WorkQueue::Turn::await_ready() const
{
    if (m_queue.m_isClosed)
        throw SessionOver();
    return false;
}

void WorkQueue::Turn::await_suspend(std::coroutine_handle<> waiting)
{
    m_queue.m_thread.start([this, waiting] {
        m_work();
        m_queue.m_home.post([waiting] { waiting.resume(); });
    });
}
