#include "core/async/work_queue.h"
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
    QCoreApplication::sendPostedEvents(qApp, QEvent::MetaCall);   // resumes everyone whose work is done
}
