#pragma once
// Waiting on the UI thread: how work is started from a click, and how main() and tests wait for it.
#include "core/async/task.h"
#include "core/errors/errors.h"
#include <QEventLoop>
#include <functional>
#include <optional>

using ShowError = std::function<void(const QString &)>;

// Starts work that nobody waits for. What goes wrong is shown, never lost; the end of a session is no fault.
void launch(ShowError show, Task<> work);
// The same for work in the background, whose failures go to the debug console behind `what`.
void launch(const char *what, Task<> work);

// Ends at a time-out or with the event loop's next turn.
Task<> pause(int milliseconds);

// Waits no longer than this for work that goes on in any case. Says whether it has ended; throws what it threw till then.
Task<bool> endsWithin(int milliseconds, Task<> work);

// For main() and tests: runs the event loop until the task is done; throws what it threw.
template <class T>
T waitFor(Task<T> task)
{
    QEventLoop loop;
    std::exception_ptr error;
    std::optional<std::conditional_t<std::is_void_v<T>, bool, T>> result;
    [[maybe_unused]] const auto started = [](auto &task, auto &loop, auto &error, auto &result) -> Task<> {
        try {
            if constexpr (std::is_void_v<T>) {
                co_await task;
                result = true;
            } else {
                result.emplace(co_await task);
            }
        } catch (...) {
            error = std::current_exception();
        }
        loop.quit();
    }(task, loop, error, result);
    if (!result && !error)
        loop.exec();
    if (error)
        std::rethrow_exception(error);
    if constexpr (!std::is_void_v<T>)
        return std::move(*result);
}
