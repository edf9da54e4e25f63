/*
 * Writes a desktop entry for this program into the person's applications folder and makes it the
 * handler of its links. registerProgram() compares the whole text with the file that is there, so
 * a moved program is registered again and an unchanged one costs only a read.
 */
#include "platform/desktop_entry.h"
#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QProcess>
#include <QSaveFile>
#include <QStandardPaths>

static QString asText(QString value)
{
    return value.replace('\\', "\\\\");
}

// As part of a command, which is quoted first and then written as a text.
static QString asArgument(const QString &path)
{
    // Both layers escape: a$b is quoted as "a\$b", and asText() then makes it "a\\$b".
    QString argument;
    for (const QChar c : path) {
        if (QStringLiteral("\"`$\\").contains(c))
            argument += '\\';
        // A single % would begin a field code, like the %u after the program.
        argument += c == '%' ? QStringLiteral("%%") : QString(c);
    }
    return asText('"' + argument + '"');
}

QString desktopEntry(const QString &program, const QString &iconFile)
{
    return "[Desktop Entry]\n"
           "Type=Application\n"
           "Name=Tillora\n"
           "Comment=Billing for restaurants\n"
           "Exec=" + asArgument(program) + " %u\n"
           "TryExec=" + asText(program) + "\n"
           "Icon=" + asText(iconFile) + "\n"
           "Categories=Office;Finance;\n"
           "MimeType=x-scheme-handler/tillora;\n"
           "StartupWMClass=tillora\n";
}

QString programIcon()
{
    return QCoreApplication::applicationDirPath() + "/data/tillora.svg";
}

void registerProgram()
{
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::ApplicationsLocation), name = "tillora.desktop";
    const QByteArray entry = desktopEntry(QCoreApplication::applicationFilePath(), programIcon()).toUtf8();
    QFile earlier(folder + '/' + name);
    if (earlier.open(QFile::ReadOnly) && earlier.readAll() == entry)
        return;
    QDir().mkpath(folder);
    QSaveFile file(folder + '/' + name);
    // QSaveFile replaces the earlier file only in commit(), so a failed write leaves that one
    // whole.
    if (!file.open(QFile::WriteOnly) || file.write(entry) != entry.size() || !file.commit())
        return qWarning("\"tillora:\" links won't open here: %s", qPrintable(file.errorString()));
    QProcess::startDetached("xdg-mime", {"default", name, "x-scheme-handler/tillora"});
}
