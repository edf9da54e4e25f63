#pragma once
// Tests that kill a program need one: a second copy of the test program that runs just one function.
#include <QProcess>
#include <QStringList>
#include <functional>

// Makes `run` known by name:  static const Child writer("writer", [](const QStringList &arguments) { … return 0; });
class Child {
public:
    using Run = std::function<int(const QStringList &arguments)>;
    Child(const char *name, Run run);
};

int runChild(const char *name, const QStringList &arguments);
void startChild(QProcess &process, const QString &name, const QStringList &arguments);   // waits until it runs
