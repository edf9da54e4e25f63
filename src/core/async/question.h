#pragma once
// One question to the person at the screen. Exactly one answer comes, an empty one when the screen goes away.
#include "core/async/task.h"
#include <QObject>
#include <QVariant>
#include <functional>
#include <memory>
#include <optional>

class Question : public QObject {
    Q_OBJECT
public:
    struct State {
        std::optional<QVariant> answer;
        std::coroutine_handle<> waiting;
    };

    explicit Question(std::shared_ptr<State> state) : m_state(std::move(state)) {}
    ~Question() override { answer({}); }
public slots:
    void answer(const QVariant &value);

private:
    std::shared_ptr<State> m_state;
};

// `show` gives the question to a screen, which owns it from then on.
Task<QVariant> ask(std::function<void(std::unique_ptr<Question>)> show);
