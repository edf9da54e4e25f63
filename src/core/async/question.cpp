/*
 * Turns a question on the screen into something a coroutine can await. ask() and the Question
 * share one State, so an answer still arrives after the Question itself is gone.
 */
#include "core/async/question.h"
#include <QCoreApplication>

namespace {

class Answer {
public:
    explicit Answer(std::shared_ptr<Question::State> state) : m_state(std::move(state)) {}
    bool await_ready() const noexcept { return m_state->answer.has_value(); }
    void await_suspend(std::coroutine_handle<> waiting) { m_state->waiting = waiting; }
    QVariant await_resume() { return *m_state->answer; }

private:
    std::shared_ptr<Question::State> m_state;
};

}

void Question::answer(const QVariant &value)
{
    // The first answer counts; the empty one from the destructor then changes nothing.
    if (m_state->answer)
        return;
    m_state->answer = value;
    if (m_state->waiting)   // later, from the event loop: never inside a destructor or a click handler
        QMetaObject::invokeMethod(qApp, [state = m_state] { state->waiting.resume(); }, Qt::QueuedConnection);
}

Task<QVariant> ask(std::function<void(std::unique_ptr<Question>)> show)
{
    const auto state = std::make_shared<Question::State>();
    // If the question is answered or destroyed in here, nobody waits yet, and the co_await below
    // continues without suspending.
    show(std::make_unique<Question>(state));
    auto answer = Answer(state);
    co_return co_await answer;
}

#include "moc_question.cpp"
