// The entry that the small program `tillora` calls once it has loaded app.so.
#include "app/till.h"
#include <QDir>
#include <QGuiApplication>
#include <QStandardPaths>

extern "C" Q_DECL_EXPORT int tilloraMain(int argc, char **argv);

int tilloraMain(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    const QString documents = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    QDir().mkpath(documents);
    Till till(documents + "/tillora.sqlite");
    till.open();
    return application.exec();
}
