/*
 * Keeps the desktop's choices for darkness, motion and text size, read from the settings portal
 * over D-Bus. ReadAll brings them once and SettingChanged brings each later change; both end in
 * read(), which picks out the keys it knows, and then in changed(). The signal is connected before
 * the question goes out, so that no change is missed in between.
 */
#include "platform/appearance.h"
#include "platform/bus.h"
#include <QDBusArgument>

namespace {

constexpr BusService settings = {"org.freedesktop.portal.Desktop", "/org/freedesktop/portal/desktop", "org.freedesktop.portal.Settings"};

constexpr auto common = "org.freedesktop.appearance", gnome = "org.gnome.desktop.interface", plasma = "org.kde.kdeglobals.KDE";
using Groups = QMap<QString, QVariantMap>;

}

DesktopAppearance::DesktopAppearance(const QDBusConnection &bus)
{
    qRegisterMetaType<QDBusVariant>();   // or the connection below fails, silently
    auto desktop = bus;
    desktop.connect(settings.name, settings.path, settings.interface, "SettingChanged", this,
                    SLOT(settingChanged(QString, QString, QDBusVariant)));
    callBus(bus, settings, "ReadAll", {QStringList{common, gnome, plasma}}, this, [this](const QDBusMessage &reply) {
        // An error or a reply of another shape leaves the defaults as they are and announces
        // nothing.
        if (reply.type() != QDBusMessage::ReplyMessage || reply.signature() != "a{sa{sv}}")
            return;
        const auto groups = qdbus_cast<Groups>(reply.arguments().constFirst());
        for (auto group = groups.begin(); group != groups.end(); ++group)
            for (auto setting = group->begin(); setting != group->end(); ++setting)
                read(group.key(), setting.key(), *setting);
        emit changed();
    });
}

void DesktopAppearance::settingChanged(const QString &group, const QString &key, const QDBusVariant &value)
{
    read(group, key, value.variant());
    emit changed();
}

void DesktopAppearance::read(const QString &group, const QString &key, const QVariant &value)
{
    // For color-scheme, 1 asks for dark; 0 (no preference) and 2 (light) both give light. GNOME
    // says whether animations run, hence the negation, and Plasma scales their duration, so 0
    // means none. A text factor of 1.5 becomes 1.3, and 0.9 becomes 1.
    if (group == common && key == "color-scheme")
        m_dark = value.toUInt() == 1;
    else if (group == common && key == "reduced-motion")
        m_lessMotion = value.toUInt() == 1;
    else if (group == gnome && key == "enable-animations")
        m_lessMotion = !value.toBool();
    else if (group == gnome && key == "text-scaling-factor")
        m_textScale = std::clamp(value.toDouble(), 1.0, 1.3);
    else if (group == plasma && key == "AnimationDurationFactor")
        m_lessMotion = value.toDouble() == 0;
}

#include "moc_appearance.cpp"
