#pragma once
// Work that runs once however many ask for it: a sync cycle, a refresh of the tokens. All get its one result.
#include "core/async/task.h"
#include <exception>
#include <memory>
#include <optional>
#include <vector>

template <class T = void>
class SharedWork {
public:
    bool isRunning() const { return m_run && !m_run->done; }

    // Joins the work that runs, or starts the coroutine `work` with these arguments (a function or lambda).
    template <class Work, class... Arguments>
    Task<T> join(Work work, Arguments... arguments)
    {
        if (!isRunning()) {
            m_run = std::make_shared<Run>();
            [[maybe_unused]] const auto followed = follow(m_run, work(arguments...));
        }
        auto ending = Ending(m_run);
        const std::shared_ptr<Run> run = co_await ending;
        if (run->error)
            std::rethrow_exception(run->error);
        if constexpr (!std::is_void_v<T>)
            co_return *run->result;
    }

    // For work that must not have begun before the call: all who come during a run share the next one.
    template <class Work, class... Arguments>
    Task<T> joinNext(Work work, Arguments... arguments)
    {
        if (isRunning()) {
            try {
                co_await join(work, arguments...);
            } catch (...) {
            }
        }
        co_return co_await join(work, arguments...);
    }

private:
    struct Run {
        bool done = false;
        std::optional<std::conditional_t<std::is_void_v<T>, char, T>> result;
        std::exception_ptr error;
        std::vector<std::coroutine_handle<>> waiting;
    };

    class Ending {
    public:
        explicit Ending(std::shared_ptr<Run> run) : m_run(std::move(run)) {}
        bool await_ready() const noexcept { return m_run->done; }
        void await_suspend(std::coroutine_handle<> waiting) { m_run->waiting.push_back(waiting); }
        std::shared_ptr<Run> await_resume() const { return m_run; }

    private:
        std::shared_ptr<Run> m_run;
    };

    static Task<> follow(std::shared_ptr<Run> run, Task<T> work)
    {
        try {
            if constexpr (std::is_void_v<T>)
                co_await work;
            else
                run->result.emplace(co_await work);
        } catch (...) {
            run->error = std::current_exception();
        }
        run->done = true;
        for (const auto waiting : std::exchange(run->waiting, {}))
            waiting.resume();
    }

    std::shared_ptr<Run> m_run;
};
