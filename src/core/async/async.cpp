/*
 * Starts coroutines that nobody awaits and puts time limits on others. Both forms of launch() end
 * in one wrapper that catches what the work throws. endsWithin() launches its work beside a timer,
 * and the two share a State whose first end() wakes the waiting caller.
 */
#include "core/async/async.h"
#include <QCoreApplication>
#include <QTimer>

void launch(ShowError show, Task<> work)
{
    // Both values are parameters, not captures: parameters move into the coroutine's frame, while
    // captures would die with this temporary lambda at the first suspension.
    [[maybe_unused]] const auto started = [](ShowError show, Task<> work) -> Task<> {
        std::exception_ptr error;
        try {
            co_await work;
        } catch (const SessionOver &) {
        } catch (...) {
            error = std::current_exception();
        }
        if (error)
            show(messageOf(error));
    }(std::move(show), std::move(work));
}

void launch(const char *what, Task<> work)
{
    launch([what](const QString &message) { qWarning("%s: %s", what, qPrintable(message)); }, std::move(work));
}

namespace {

class Pause {
public:
    explicit Pause(int milliseconds) : m_milliseconds(milliseconds) {}
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> waiting) { QTimer::singleShot(m_milliseconds, qApp, [waiting] { waiting.resume(); }); }
    void await_resume() const noexcept {}

private:
    int m_milliseconds;
};

}

Task<> pause(int milliseconds)
{
    auto waiting = Pause(milliseconds);
    co_await waiting;
}

namespace {

// Between some work and a clock. Whichever is first wakes the one who waits.
class Race {
public:
    struct State {
        bool isOver = false, workEnded = false;
        std::exception_ptr error;
        std::coroutine_handle<> waiting;

        void end()
        {
            // Only the first call gets through. Without a waiter yet, isOver alone is enough, as
            // await_ready() then skips the suspension.
            if (!std::exchange(isOver, true) && waiting)
                waiting.resume();
        }
    };

    explicit Race(std::shared_ptr<State> state) : m_state(std::move(state)) {}
    bool await_ready() const noexcept { return m_state->isOver; }
    void await_suspend(std::coroutine_handle<> waiting) { m_state->waiting = waiting; }
    void await_resume() const noexcept {}

    static Task<> follow(std::shared_ptr<State> state, Task<> work)
    {
        try {
            co_await work;
        } catch (...) {
            // After the time-out nobody looks at the state any more, so the error goes on to
            // launch(), which logs it.
            if (state->isOver)
                throw;
            state->error = std::current_exception();
        }
        // Set before end(), which may resume the caller at once. With a limit of 200 ms, work of
        // 50 ms gives true, work of 300 ms false.
        state->workEnded = !state->isOver;
        state->end();
    }

private:
    std::shared_ptr<State> m_state;
};

}

Task<bool> endsWithin(int milliseconds, Task<> work)
{
    const auto state = std::make_shared<Race::State>();
    launch("Work that nobody waits for any more", Race::follow(state, std::move(work)));
    QTimer::singleShot(milliseconds, qApp, [state] { state->end(); });
    auto race = Race(state);
    co_await race;
    if (state->error)
        std::rethrow_exception(state->error);
    co_return state->workEnded;
}
