/*
 * Keeps functions by name and runs one in a second copy of the test program: startChild passes the
 * name after --child, and runChild looks it up there.
 */
#include "support/child.h"
#include <QCoreApplication>
#include <map>

static std::map<std::string, Child::Run> &children()
{
    // Made at first use, because static Child objects in other files may register before this
    // file's own statics exist.
    static std::map<std::string, Child::Run> all;
    return all;
}

Child::Child(const char *name, Run run)
{
    children()[name] = std::move(run);
}

int runChild(const char *name, const QStringList &arguments)
{
    return children().at(name)(arguments);
}

void startChild(QProcess &process, const QString &name, const QStringList &arguments)
{
    process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    process.start(QCoreApplication::applicationFilePath(), QStringList{"--child", name} + arguments);
    if (!process.waitForStarted())
        qFatal("%s", qPrintable(process.errorString()));
}
