#pragma once
// A query that stays current: screens read its value and are told after each commit that touches what it reads.
#include "core/db/lane.h"

class LiveBase : public QObject, public std::enable_shared_from_this<LiveBase> {
    Q_OBJECT
signals:
    void changed();

protected:
    friend class AppDatabase;
    virtual void refresh() = 0;
    Topics m_topics;
};

template <class T>
class Live final : public LiveBase {
public:
    using Query = std::function<T(Tx &)>;

    bool isReady() const { return m_value || m_error; }
    // The latest value; throws what the query threw.
    const T &value() const
    {
        if (m_error)
            std::rethrow_exception(m_error);
        return *m_value;
    }
    const T &valueOr(const T &fallback) const { return m_value && !m_error ? *m_value : fallback; }
    QString failure() const { return m_error ? messageOf(m_error) : QString(); }   // to show; empty when there is none

private:
    friend class AppDatabase;
    void refresh() override;
    void arrived(std::optional<T> value, std::exception_ptr error);

    std::shared_ptr<Query> m_query;          // it may remember what it has read: one at a time runs
    Lane *m_lane = nullptr;
    Home *m_home = nullptr;
    std::optional<T> m_value;
    std::exception_ptr m_error;
    bool m_running = false, m_stale = false;
};

template <class T>
void Live<T>::refresh()
{
    m_stale = m_running;   // one run answers any number of commits
    if (m_running)
        return;
    const auto self = std::weak_ptr(shared_from_this());
    m_running = m_lane->post([self, query = m_query, home = m_home](Tx *tx, std::exception_ptr error) {
        auto value = std::make_shared<std::optional<T>>();
        if (tx) {
            try {
                value->emplace((*query)(*tx));
            } catch (...) {
                error = std::current_exception();
            }
        }
        home->post([self, value, error] {
            if (const auto live = std::static_pointer_cast<Live>(self.lock()))
                live->arrived(std::move(*value), error);
        });
    });
}

template <class T>
void Live<T>::arrived(std::optional<T> value, std::exception_ptr error)
{
    m_lane->post([old = std::exchange(m_value, std::move(value))](Tx *, std::exception_ptr) {});   // a long list goes where nobody waits
    m_error = error;
    m_running = false;
    if (m_stale)
        refresh();
    emit changed();
}
