/*
 * Puts one object on the session bus that answers both for the icon and for its menu. show()
 * stores the contents, registers the object and lets findPlace() announce it; a later reply tells
 * whether a desktop displays it. Calls from the desktop pass through handleMessage() to answer(),
 * which builds each reply from the stored fields, and clicks leave as signals. When the watcher
 * service comes back, the icon is announced again.
 */
#include "platform/tray.h"
#include "platform/bus.h"
#include <QDBusArgument>
#include <QDBusMetaType>
#include <QDBusObjectPath>
#include <QDBusVariant>

namespace {

constexpr BusService places = {"org.kde.StatusNotifierWatcher", "/StatusNotifierWatcher", "org.kde.StatusNotifierWatcher"};
constexpr BusService placesState = {places.name, places.path, "org.freedesktop.DBus.Properties"};
// One path for both interfaces: the "Menu" property names it too, so calls for the menu also
// arrive at this object.
constexpr auto ourPath = "/StatusNotifierItem", itemInterface = "org.kde.StatusNotifierItem";

}

// One entry of the menu, as a program asks for it that reads several at once.
struct TrayEntryProperties {
    int id = 0;
    QVariantMap properties = {};
};
Q_DECLARE_METATYPE(TrayEntryProperties)

static QDBusArgument &operator<<(QDBusArgument &out, const TrayEntryProperties &entry)
{
    out.beginStructure();
    out << entry.id << entry.properties;
    out.endStructure();
    return out;
}

// Registering the type with Qt D-Bus takes both directions, though the tray itself only writes
// entries.
static const QDBusArgument &operator>>(const QDBusArgument &in, TrayEntryProperties &entry)
{
    in.beginStructure();
    in >> entry.id >> entry.properties;
    in.endStructure();
    return in;
}

Tray::Tray(const QDBusConnection &bus) : m_bus(bus), m_places(places.name, bus, QDBusServiceWatcher::WatchForOwnerChange)
{
    qDBusRegisterMetaType<TrayEntryProperties>();
    qDBusRegisterMetaType<QList<TrayEntryProperties>>();
    connect(&m_places, &QDBusServiceWatcher::serviceRegistered, this, &Tray::findPlace);
    connect(&m_places, &QDBusServiceWatcher::serviceUnregistered, this, [this] { setShown(false); });
}

void Tray::show(const QString &iconFile, const QString &tip, std::vector<Entry> menu)
{
    m_icon = iconFile;
    m_tip = tip;
    m_menu = std::move(menu);
    // A second show() replaces the contents without registering the path again. If registering
    // fails, findPlace() does nothing.
    m_isWanted = m_isWanted || m_bus.registerVirtualObject(ourPath, this);
    findPlace();
}

void Tray::findPlace()
{
    if (!m_isWanted)
        return;
    callBus(m_bus, places, "RegisterStatusNotifierItem", {m_bus.baseService()});
    callBus(m_bus, placesState, "Get", {places.interface, "IsStatusNotifierHostRegistered"}, this, [this](const QDBusMessage &reply) {
        // The reply comes later, and hide() may have run meanwhile, so the wish is checked again.
        // The signature keeps out error replies, which hold no variant.
        setShown(m_isWanted && reply.signature() == "v" && reply.arguments().constFirst().value<QDBusVariant>().variant().toBool());
    });
}

void Tray::setShown(bool shown)
{
    // Only the step from shown to not shown is a loss; a repeated false stays silent.
    if (std::exchange(m_isShown, shown) && !shown)
        emit lost();
}

void Tray::setTip(const QString &tip)
{
    m_tip = tip;
    // The signal carries no text: the desktop then reads "Title" again, so the tip has to be
    // stored before.
    m_bus.send(QDBusMessage::createSignal(ourPath, itemInterface, "NewTitle"));
}

void Tray::hide()
{
    if (std::exchange(m_isWanted, false))
        m_bus.unregisterObject(ourPath);
    // Set directly and not by setShown(), since hiding on purpose is no loss to report.
    m_isShown = false;
}

bool Tray::handleMessage(const QDBusMessage &call, const QDBusConnection &bus)
{
    const auto reply = answer(call.member(), call.arguments());
    if (reply)
        bus.send(call.createReply(*reply));
    // False makes Qt reply with an error. An empty list is still an answer, for methods that
    // return nothing.
    return reply.has_value();
}

std::optional<QVariantList> Tray::answer(const QString &method, const QVariantList &arguments)
{
    if (method == "Get")
        return QVariantList{QVariant::fromValue(QDBusVariant(properties().value(arguments.value(1).toString())))};
    if (method == "GetAll")
        return QVariantList{properties()};
    if (method == "Activate" || method == "SecondaryActivate") {
        emit opened();
        return QVariantList{};
    }
    // The revision has to be unsigned, as the signature of the reply depends on it.
    if (method == "GetLayout")
        return QVariantList{1u, layout()};
    if (method == "GetGroupProperties") {
        QList<TrayEntryProperties> entries;
        // The list arrives still packed as a D-Bus argument, which the cast unpacks.
        for (const int id : qdbus_cast<QList<int>>(arguments.value(0)))
            entries.append({id, entryProperties(id)});
        return QVariantList{QVariant::fromValue(entries)};
    }
    if (method == "AboutToShow")
        return QVariantList{false};
    if (method == "Event") {
        menuEvent(arguments.value(0).toInt(), arguments.value(1).toString());
        return QVariantList{};
    }
    return std::nullopt;
}

// Those of both interfaces together: no name stands in both with another meaning.
QVariantMap Tray::properties() const
{
    return {{"Category", "ApplicationStatus"},
            {"Id", "tillora"},
            {"Title", m_tip},
            {"Status", "Active"},
            {"IconName", m_icon},
            {"ItemIsMenu", false},
            {"Menu", QVariant::fromValue(QDBusObjectPath(ourPath))},
            {"Version", 3u}};
}

QVariantMap Tray::entryProperties(int id) const
{
    // With three entries, ids 1 to 3 stand for places 0 to 2; 0 and 4 both get the properties of
    // the menu itself.
    if (id < 1 || id > int(m_menu.size()))
        return {{"children-display", "submenu"}};
    const Entry &entry = m_menu[size_t(id - 1)];
    return entry.key.isEmpty() ? QVariantMap{{"type", "separator"}} : QVariantMap{{"label", entry.text}};
}

// The menu and its entries: each an id, its properties, and those below it.
QVariant Tray::layout() const
{
    QDBusArgument menu;
    menu.beginStructure();
    menu << 0 << entryProperties(0);
    // The protocol wants the children as variants, each holding a structure of the same shape as
    // the menu's own.
    menu.beginArray(QMetaType::fromType<QDBusVariant>());
    for (int id = 1; id <= int(m_menu.size()); ++id) {
        QDBusArgument entry;
        entry.beginStructure();
        entry << id << entryProperties(id);
        // An entry has nothing below it, but without the empty array its structure would have the
        // wrong signature.
        entry.beginArray(QMetaType::fromType<QDBusVariant>());
        entry.endArray();
        entry.endStructure();
        menu << QDBusVariant(QVariant::fromValue(entry));
    }
    menu.endArray();
    menu.endStructure();
    return QVariant::fromValue(menu);
}

void Tray::menuEvent(int id, const QString &type)
{
    // Other events, such as hovering, are passed over. The id comes from outside, so its range is
    // checked before it becomes an index.
    if (type == "clicked" && id >= 1 && id <= int(m_menu.size()))
        emit chosen(m_menu[size_t(id - 1)].key);
}

#include "moc_tray.cpp"
