#pragma once
// A coroutine's result to wait for. Like QCoro::Task, but the compiler warns when one is dropped, and refuses
// one that outlives what was passed to it by reference.
#include <QCoro/QCoroTask>

template <class T = void>
class [[nodiscard, clang::coro_return_type, clang::coro_lifetimebound]] Task : public QCoro::Task<T> {
public:
    using QCoro::Task<T>::Task;
    Task(QCoro::Task<T> &&task) noexcept : QCoro::Task<T>(std::move(task)) {}
};
