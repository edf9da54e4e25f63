// Every screen must compile: finds missing imports, unknown types and properties that the linter lets through.
#include "app/till.h"
#include "support/screens/screens_application.h"
#include <QDirIterator>
#include <QQmlComponent>
#include <QTemporaryDir>

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    const QTemporaryDir folder;
    Till till(folder.filePath("tillora.sqlite"));

    int files = 0, broken = 0;
    for (QDirIterator i(":/Tillora", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); i.hasNext(); ++files) {
        QFile file(i.next());
        if (file.open(QFile::ReadOnly) && file.readLine().startsWith("pragma Singleton"))
            continue;   // loaded by those that use it
        QQmlComponent component(&till.engine, QUrl("qrc" + file.fileName()));
        if (component.isError()) {
            ++broken;
            qWarning("%s", qPrintable(component.errorString()));
        }
    }
    printf("%d screens, %d broken\n", files, broken);
    return broken || !files;
}
