#pragma once
// A small page that asks something: its button has the focus, as it has when a click asks.
#include "core/async/async.h"
#include "journeys/person.h"
#include <QPointer>
#include <QQuickItem>
#include <QTemporaryDir>
#include <gtest/gtest.h>

class AskingPage : public testing::Test {
protected:
    AskingPage() : till(folder.filePath("tillora.sqlite"))
    {
        till.open(QUrl::fromLocalFile(SHOTS "../../journeys/Page.qml"));
        page = person.find("Delete");
        QMetaObject::invokeMethod(page, "forceActiveFocus");
    }

    // What was answered after the person did `act`.
    template <class T>
    T answer(Task<T> question, const std::function<void()> &act)
    {
        const auto answer = std::make_shared<std::optional<T>>();
        const auto wait = [](Task<T> question, std::shared_ptr<std::optional<T>> answer) -> Task<> { answer->emplace(co_await question); };
        launch("question", wait(std::move(question), answer));
        act();
        person.until([&] { return answer->has_value(); }, "the question is answered");
        return **answer;
    }

    QTemporaryDir folder;
    Till till;
    Person person{till, "dialogs"};
    QPointer<QObject> page;
};
