#include "app/till.h"
#include "core/db/app_database.h"
#include "core/widgets/page_controller.h"
#include "core/widgets/pictures.h"
#include <QFileInfo>
#include <QQmlComponent>
#include <QResource>
#include <dlfcn.h>

// All screens, fonts and pictures lie in one packed file beside app.so.
static void readScreens()
{
    static const bool found = [] {
        Dl_info here;
        dladdr(reinterpret_cast<void *>(&readScreens), &here);
        return QResource::registerResource(QFileInfo(QString::fromLocal8Bit(here.dli_fname)).absolutePath() + "/screens.rcc");
    }();
    if (!found)
        qFatal("The program's screens are missing.");
}

Till::Till(const QString &databaseFile)
{
    readScreens();
    loadFonts();
    providers.use(std::make_shared<AppDatabase>(databaseFile));
    addPictures(engine);
    engine.addImportPath(QStringLiteral("qrc:/"));
    serveScreens(engine, providers);
}

Till::~Till() = default;

void Till::open(const QUrl &main)
{
    engine.load(main);
    if (engine.rootObjects().isEmpty())
        qFatal("%s can't be opened.", qPrintable(main.toString()));
    m_window = qobject_cast<QQuickWindow *>(engine.rootObjects().last());
}

QObject &Till::singleton(const char *module, const char *name)
{
    QQmlComponent finder(&engine);
    finder.setData(QByteArray("import QtQml\nimport ") + module + "\nQtObject { property QtObject found: " + name + " }",
                   QUrl(QStringLiteral("qrc:/finder.qml")));
    const std::unique_ptr<QObject> holder(finder.create());
    if (!holder)
        qFatal("%s", qPrintable(finder.errorString()));
    return *holder->property("found").value<QObject *>();
}
