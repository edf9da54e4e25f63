#include "platform/opening.h"
#include "platform/bus.h"
#include <QCoreApplication>
#include <QDesktopServices>
#include <QFileInfo>
#include <QUrl>

static constexpr BusService fileManager = {"org.freedesktop.FileManager1", "/org/freedesktop/FileManager1", "org.freedesktop.FileManager1"};

bool openLink(const QUrl &link)
{
    return QDesktopServices::openUrl(link);
}

void showInFolder(const QString &file)
{
    const auto openFolder = [file](const QDBusMessage &reply) {
        if (reply.type() == QDBusMessage::ErrorMessage)
            openLink(QUrl::fromLocalFile(QFileInfo(file).absolutePath()));
    };
    callBus(QDBusConnection::sessionBus(), fileManager, "ShowItems", {QStringList{QUrl::fromLocalFile(file).toString()}, QString()}, qApp, openFolder);
}
