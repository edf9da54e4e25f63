/*
 * Announces one service on the local network and finds others of one type, through Avahi on the
 * system bus. announce() leads to publish(), which gets an entry group, fills it and commits it,
 * while groupChanged() has it tried again. browse() gets a browser, whose signals lead through
 * appeared() and askWhere() to add(), where m_found is filled. m_service and m_type hold what is
 * wanted, m_group and m_browser what Avahi has made for it. Replies come late, so each is checked
 * against what is wanted by then.
 */
#include "platform/discovery.h"
#include "platform/bus.h"
#include <QDBusArgument>
#include <QDBusMetaType>
#include <QDBusServiceWatcher>
#include <algorithm>

namespace {

constexpr const char *avahi = "org.freedesktop.Avahi";
constexpr BusService server = {avahi, "/", "org.freedesktop.Avahi.Server"};
constexpr int anyInterface = -1, anyProtocol = -1, ipv4 = 0;

constexpr const char *groupInterface = "org.freedesktop.Avahi.EntryGroup", *browserInterface = "org.freedesktop.Avahi.ServiceBrowser";

// Only borrows the bytes of the path, which must outlive the result.
BusService groupAt(const QByteArray &path) { return {avahi, path.constData(), groupInterface}; }

}

Discovery::Discovery(QDBusConnection system) : m_system(std::move(system))
{
    // Without this Qt can't put the texts, an array of byte arrays, into a message.
    qDBusRegisterMetaType<QList<QByteArray>>();
    // Any browser: ours may speak before we know its path.
    m_system.connect(avahi, {}, browserInterface, "ItemNew", this, SLOT(appeared(int,int,QString,QString,QString,uint)));
    m_system.connect(avahi, {}, browserInterface, "ItemRemove", this, SLOT(vanished(int,int,QString,QString,QString,uint)));
    m_system.connect(avahi, {}, groupInterface, "StateChanged", this, SLOT(groupChanged(int,QString)));
    m_again.setSingleShot(true);
    m_again.setInterval(10'000);
    m_again.callOnTimeout(this, [this] {
        // m_group has to be empty before publish(), or the new group would be taken for a surplus
        // one and freed.
        free(std::exchange(m_group, {}), groupInterface);
        publish();
    });
    auto *watcher = new QDBusServiceWatcher(avahi, m_system, QDBusServiceWatcher::WatchForRegistration, this);
    connect(watcher, &QDBusServiceWatcher::serviceRegistered, this, [this] {    // started late, or anew: it has forgotten us
        // These paths belonged to the Avahi that has ended, so they are forgotten without a Free.
        m_group.clear();
        m_browser.clear();
        if (m_service)
            publish();
        if (!m_type.isEmpty())
            startBrowsing();
    });
}

std::shared_ptr<Discovery> Discovery::build(Providers &)
{
    return std::make_shared<Discovery>();
}

void Discovery::announce(const Service &service)
{
    withdraw();
    m_service = service;
    publish();
}

void Discovery::publish()
{
    // Needs m_service to be set. The reply works on a copy, since m_service may be reset or
    // replaced before it comes.
    callBus(m_system, server, "EntryGroupNew", {}, this, [this, service = *m_service](const QDBusMessage &reply) {
        if (reply.signature() != u"o") {
            qInfo("LAN advert failed: %s", qPrintable(reply.errorMessage()));
            return;
        }
        const QByteArray path = reply.arguments().constFirst().value<QDBusObjectPath>().path().toUtf8();
        if (!m_service || m_service->name != service.name || !m_group.isEmpty())
            return free(QString::fromUtf8(path), groupInterface);              // withdrawn meanwhile
        m_group = QString::fromUtf8(path);
        QList<QByteArray> texts;
        for (const auto &[key, value] : service.texts.asKeyValueRange())
            texts << key.toUtf8() + '=' + value.toUtf8();
        // D-Bus tells number types apart: flags go as 0u and the port as ushort, because plain
        // ints would give a signature that AddService doesn't have. The empty strings leave domain
        // and host to Avahi.
        const QVariantList entry{anyInterface, anyProtocol, 0u, service.name, service.type, QString(), QString(), QVariant::fromValue(ushort(service.port)), QVariant::fromValue(texts)};
        // Nothing is published before Commit, which is sent only once the entry has been accepted.
        callBus(m_system, groupAt(path), "AddService", entry, this, [this, path](const QDBusMessage &added) {
            if (added.type() == QDBusMessage::ErrorMessage)
                qInfo("LAN advert failed: %s", qPrintable(added.errorMessage()));
            else
                callBus(m_system, groupAt(path), "Commit", {});
        });
    });
}

// Another one may have the name still, or the address has changed in the middle of it, which Avahi 0.8 forgets to finish.
void Discovery::groupChanged(int state, const QString &)
{
    constexpr int established = 2;
    // Any other state, the usual registering included, starts the ten seconds anew; being
    // established in time calls the new attempt off.
    if (state == established)
        m_again.stop();
    else if (m_service)
        m_again.start();
}

void Discovery::withdraw()
{
    m_service.reset();
    // A timer still running would call publish() without a service.
    m_again.stop();
    free(std::exchange(m_group, {}), groupInterface);
}

void Discovery::free(const QString &path, const char *interface)
{
    // The temporary bytes live until callBus() returns, and by then they have been copied into the
    // message.
    if (!path.isEmpty())
        callBus(m_system, {avahi, path.toUtf8().constData(), interface}, "Free", {});
}

void Discovery::browse(const QString &type)
{
    // Asking for the same type again keeps the browser and everything found.
    if (m_type == type)
        return;
    stopBrowsing();
    m_type = type;
    startBrowsing();
}

void Discovery::startBrowsing()
{
    // The number tells replies apart: if a second type is asked for before the first reply, that
    // reply carries 1 while m_browsing is 2, and its browser is freed. The check of m_type catches
    // a stop with no new start.
    callBus(m_system, server, "ServiceBrowserNew", {anyInterface, anyProtocol, m_type, QString(), 0u}, this, [this, which = ++m_browsing](const QDBusMessage &reply) {
        if (reply.signature() != u"o") {
            qInfo("LAN browse failed: %s", qPrintable(reply.errorMessage()));
            return;
        }
        const QString path = reply.arguments().constFirst().value<QDBusObjectPath>().path();
        if (which == m_browsing && !m_type.isEmpty())
            m_browser = path;
        else
            free(path, browserInterface);
    });
}

void Discovery::stopBrowsing()
{
    // With the type cleared, signals and answers that are still on their way no longer match and
    // are dropped.
    m_type.clear();
    free(std::exchange(m_browser, {}), browserInterface);
    m_seen.clear();
    if (!std::exchange(m_found, {}).isEmpty())
        emit changed();
}

// Once for each interface, and for IPv4 and IPv6.
void Discovery::appeared(int interface, int protocol, const QString &name, const QString &type, const QString &, uint)
{
    if (type != m_type)
        return;
    // The place is noted with an empty address until add() fills it in.
    m_seen[name].insert({interface, protocol}, {});
    askWhere(interface, protocol, name);
}

void Discovery::askWhere(int interface, int protocol, const QString &name)
{
    // The address asked for is always IPv4, even where the service was seen over IPv6.
    callBus(m_system, server, "ResolveService", {interface, protocol, name, m_type, "local", ipv4, 0u}, this,
            [this, where = std::pair(interface, protocol)](const QDBusMessage &reply) { add(where, reply); });
}

void Discovery::askAgain()
{
    // The answers replace port, texts and addresses in add(), so asking again makes no second
    // entry.
    for (const auto &[name, places] : m_seen.asKeyValueRange())
        for (const auto &[interface, protocol] : places.keys())
            askWhere(interface, protocol, name);
}

void Discovery::add(std::pair<int, int> where, const QDBusMessage &resolved)
{
    const QVariantList said = resolved.arguments();
    // Of the ten values, 2 is the name, 3 the type, 7 the address, 8 the port and 9 the texts. An
    // error has another signature and ends here.
    if (resolved.signature() != u"iissssisqaayu" || said[3] != m_type)
        return;                                  // it has gone, or nobody looks any more
    const QString name = said[2].toString();
    // value() and not [], which would add a name that has vanished.
    if (!m_seen.value(name).contains(where))
        return;
    auto service = std::ranges::find(m_found, name, &FoundService::name);
    if (service == m_found.end())
        service = m_found.insert(m_found.end(), {.name = name, .texts = {}, .addresses = {}});
    service->port = said[8].toInt();
    // Seen at (2, 0) and (2, 1), a service gets the same address in both places from an answer for
    // either, and removeDuplicates() then leaves one.
    for (const auto &[place, address] : m_seen[name].asKeyValueRange())
        if (place.first == where.first)          // an answer over IPv6 that doesn't come leaves no old address there
            address = said[7].toString();
    service->addresses = m_seen[name].values();
    service->addresses.removeAll(QString());
    service->addresses.removeDuplicates();
    service->texts.clear();
    // Split at the first "=": "a=b=c" gives a the value "b=c". Texts without one, or with nothing
    // before it, are skipped.
    for (const QByteArray &text : qdbus_cast<QList<QByteArray>>(said[9]))
        if (const qsizetype end = text.indexOf('='); end > 0)
            service->texts[QString::fromUtf8(text.left(end))] = QString::fromUtf8(text.mid(end + 1));
    emit changed();
}

void Discovery::vanished(int interface, int protocol, const QString &name, const QString &type, const QString &, uint)
{
    if (type != m_type)
        return;
    m_seen[name].remove({interface, protocol});
    // The service counts as gone only when its last place is, so losing IPv6 alone keeps it.
    if (m_seen[name].isEmpty() && m_found.removeIf([&name](const FoundService &service) { return service.name == name; }) > 0)
        emit changed();
}

#include "moc_discovery.cpp"
