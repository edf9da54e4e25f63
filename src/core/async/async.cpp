#include "core/async/async.h"
#include <QCoreApplication>
#include <QTimer>

void launch(ShowError show, Task<> work)
{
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
