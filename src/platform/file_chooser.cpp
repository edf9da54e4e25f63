/*
 * Asks the desktop's portal over D-Bus to let the person pick files and turns the answer into
 * local paths. The constructor subscribes to the answer first and then sends OpenFile. The reply
 * to that call only says whether there is a dialog; the choice comes later as a Response signal,
 * which respond handles. m_isOpen tells the destructor whether a dialog is still there to close.
 */
#include "platform/file_chooser.h"
#include "platform/bus.h"
#include <QDBusArgument>
#include <QDBusMetaType>
#include <QDBusObjectPath>
#include <QUrl>

namespace {

constexpr BusService files = {"org.freedesktop.portal.Desktop", "/org/freedesktop/portal/desktop", "org.freedesktop.portal.FileChooser"};
constexpr auto request = "org.freedesktop.portal.Request";

struct Pattern {
    uint kind = 0;                                        // a pattern, not a type
    QString text;
};
struct Filter {
    QString name;
    QList<Pattern> patterns;
};

QDBusArgument &operator<<(QDBusArgument &to, const Pattern &pattern)
{
    // The reader below takes the same fields in the same order. On the bus a pattern is (us) and a
    // filter (sa(us)).
    to.beginStructure();
    to << pattern.kind << pattern.text;
    to.endStructure();
    return to;
}

const QDBusArgument &operator>>(const QDBusArgument &from, Pattern &pattern)
{
    from.beginStructure();
    from >> pattern.kind >> pattern.text;
    from.endStructure();
    return from;
}

QDBusArgument &operator<<(QDBusArgument &to, const Filter &filter)
{
    to.beginStructure();
    to << filter.name << filter.patterns;
    to.endStructure();
    return to;
}

const QDBusArgument &operator>>(const QDBusArgument &from, Filter &filter)
{
    from.beginStructure();
    from >> filter.name >> filter.patterns;
    from.endStructure();
    return from;
}

// The portal tells small letters from large ones; cameras write "IMG_1.JPG".
QString inAnyCase(const QString &pattern)
{
    // "*.jpg" becomes "*.[jJ][pP][gG]"; the star and the dot aren't letters and stay as they are.
    QString any;
    for (const QChar letter : pattern)
        any += letter.isLetter() ? QStringLiteral("[%1%2]").arg(letter.toLower()).arg(letter.toUpper()) : QString(letter);
    return any;
}

}

Q_DECLARE_METATYPE(Pattern)
Q_DECLARE_METATYPE(Filter)

FileRequest::FileRequest(const FileChooser &chooser, const QString &window, const QString &title, const QStringList &patterns, bool several, QObject *parent)
    : QObject(parent), m_bus(chooser.bus())
{
    // Qt can only send structures, and lists of them, that are registered, so this comes before
    // the call.
    qDBusRegisterMetaType<Pattern>();
    qDBusRegisterMetaType<QList<Pattern>>();
    qDBusRegisterMetaType<Filter>();
    qDBusRegisterMetaType<QList<Filter>>();
    static int count = 0;
    const QString token = QStringLiteral("tillora%1").arg(++count);
    // The portal makes the dialog's path from the caller's bus name and the token: ":1.42" and the
    // first token give ".../request/1_42/tillora1". The count keeps requests of one run apart.
    follow("/org/freedesktop/portal/desktop/request/" + m_bus.baseService().mid(1).replace('.', '_') + '/' + token);   // it may answer at once

    Filter filter{.name = patterns.join(QStringLiteral(", ")), .patterns = {}};
    for (const QString &pattern : patterns)
        filter.patterns << Pattern{.text = inAnyCase(pattern)};
    QVariantMap options{{"handle_token", token}, {"modal", true}, {"multiple", several}};
    // Without patterns the option is left out, and no filter limits the choice.
    if (!patterns.isEmpty())
        options["filters"] = QVariant::fromValue(QList<Filter>{filter});
    callBus(m_bus, files, "OpenFile", {window, title, options}, this, [this](const QDBusMessage &reply) {
        if (reply.type() != QDBusMessage::ReplyMessage)
            return emit missing();
        m_isOpen = true;
        if (const QString path = reply.arguments().value(0).value<QDBusObjectPath>().path(); path != m_path)
            follow(path);                                 // of an older portal
        emit opened();
    });
}

FileRequest::~FileRequest()
{
    // After an answer, or when no dialog came, there is nothing to close.
    if (m_isOpen)
        callBus(m_bus, {files.name, qPrintable(m_path), request}, "Close", {});
}

void FileRequest::follow(const QString &path)
{
    m_path = path;
    m_bus.connect(files.name, path, request, "Response", this, SLOT(respond(uint, QVariantMap)));
}

void FileRequest::respond(uint outcome, const QVariantMap &results)
{
    m_isOpen = false;
    QStringList files;
    // 0 means that the person chose. With another outcome the list stays empty, but answered is
    // emitted all the same. Addresses that aren't local files are dropped.
    for (const QString &uri : results.value("uris").toStringList())
        if (const QString file = QUrl(uri).toLocalFile(); outcome == 0 && !file.isEmpty())
            files << file;
    emit answered(files);
}

#include "moc_file_chooser.cpp"
