#pragma once
// A coroutine's result to wait for. Like QCoro::Task, but the compiler warns when one is dropped, and refuses
// one that outlives what was passed to it by reference.
#include <QCoro/QCoroTask>

// QCoro's own promise, first in memory so that QCoro finds it there. It takes a result by value: QCoro would empty the
// member that `co_return m_name;` names.
template <class T>
class TaskPromise {
public:
    QCoro::Task<T> get_return_object() noexcept { return m_promise.get_return_object(); }
    auto initial_suspend() const noexcept { return m_promise.initial_suspend(); }
    auto final_suspend() const noexcept { return m_promise.final_suspend(); }
    bool setDestroyHandle() noexcept { return m_promise.setDestroyHandle(); }
    void unhandled_exception() { m_promise.unhandled_exception(); }
    void return_value(T value) noexcept { m_promise.return_value(std::move(value)); }
    template <class Awaited>
    decltype(auto) await_transform(Awaited &&awaited) { return m_promise.await_transform(std::forward<Awaited>(awaited)); }

private:
    QCoro::detail::TaskPromise<T> m_promise;
};

template <class T = void>
class [[nodiscard, clang::coro_return_type, clang::coro_lifetimebound]] Task : public QCoro::Task<T> {
public:
    using promise_type = std::conditional_t<std::is_void_v<T>, QCoro::detail::TaskPromise<void>, TaskPromise<T>>;
    using QCoro::Task<T>::Task;
    Task(QCoro::Task<T> &&task) noexcept : QCoro::Task<T>(std::move(task)) {}
};
