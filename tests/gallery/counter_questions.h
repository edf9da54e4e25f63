#pragma once
// Lets a shot show a dialog of the counter as its page opens it:  AskWindow { ask: "payment"; keys: "500" }
#include <QObject>

class CounterQuestions : public QObject {
    Q_OBJECT
public:
    using QObject::QObject;
    Q_INVOKABLE void ask(QObject *page, const QString &what, const QString &keys);
};
