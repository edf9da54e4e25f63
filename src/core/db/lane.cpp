/*
 * Runs database jobs one after the other on a thread of their own, and brings finished work back
 * through Qt's event loop. Lane::post() queues a job and wakes loop(), which runs it outside the
 * lock; stop() refuses new jobs, lets the queue run empty and joins the thread.
 */
#include "core/db/lane.h"
#include <QCoreApplication>
#include <QEvent>

// The thread is the last member, so the mutex, the queue and the flag exist before loop() uses
// them.
Lane::Lane(Open open, Clock clock) : m_open(std::move(open)), m_clock(std::move(clock)), m_thread([this] { loop(); }) {}

bool Lane::post(Job job)
{
    {
        const std::lock_guard lock(m_mutex);
        if (m_stopped)
            return false;
        m_jobs.push_back(std::move(job));
    }
    m_wake.notify_one();
    return true;
}

void Lane::stop()
{
    {
        const std::lock_guard lock(m_mutex);
        m_stopped = true;
    }
    m_wake.notify_one();
    if (m_thread.joinable())
        m_thread.join();
}

void Lane::loop()
{
    for (;;) {
        std::unique_lock lock(m_mutex);
        m_wake.wait(lock, [this] { return m_stopped || !m_jobs.empty(); });
        // Awake with an empty queue means stopped: jobs accepted earlier have all run.
        if (m_jobs.empty())
            break;
        const Job job = std::move(m_jobs.front());
        m_jobs.pop_front();
        lock.unlock();
        run(job);
    }
    // The Tx was made on the database, so it goes first.
    m_tx.reset();
    m_database.reset();
}

void Lane::run(const Job &job)
{
    if (!m_tx) {
        try {
            m_database = m_open();
            m_tx = std::make_unique<Tx>(*m_database, m_clock);
        } catch (...) {
            job(nullptr, std::current_exception());
            return;
        }
    }
    job(m_tx.get(), nullptr);
}

void Home::post(std::function<void()> job)
{
    const std::lock_guard lock(m_mutex);
    m_jobs.push_back(std::move(job));
    // One event for each job, so event() finds a job in the queue whenever it is called for one.
    QCoreApplication::postEvent(this, new QEvent(QEvent::User));
}

bool Home::event(QEvent *event)
{
    if (event->type() != QEvent::User)
        return QObject::event(event);
    std::unique_lock lock(m_mutex);
    const auto job = std::move(m_jobs.front());
    m_jobs.pop_front();
    // Released before the job runs, since that may post again.
    lock.unlock();
    job();
    return true;
}
