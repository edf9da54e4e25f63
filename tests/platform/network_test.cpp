/*
 * Plays Avahi and firewalld on a private bus and drives Discovery and Firewall against them. Each
 * test gives a PlayedService a handler that picks its answer by the name of the called method; the
 * handler holds the test's variables by reference, so changing one changes later answers. Results
 * come over D-Bus, so the tests spin until a state or a recorded call shows up.
 */
#include "platform/discovery.h"
#include "platform/firewall.h"
#include "support/private_bus.h"
#include "support/wait.h"
#include <QDBusArgument>
#include <QDBusMetaType>
#include <gtest/gtest.h>

TEST(Discovery, FindsAServiceAtItsIPv4AddressUntilItHasGoneFromEveryInterface)
{
    // The handler's answer to ResolveService carries this type, and QtDBus can only send types
    // that are registered.
    qDBusRegisterMetaType<QList<QByteArray>>();
    PrivateBus bus;
    const QString type = "_tillora._tcp";
    const auto tell = [&](const QDBusConnection &from, const char *what, int protocol) {
        auto signal = QDBusMessage::createSignal("/browser", "org.freedesktop.Avahi.ServiceBrowser", what);
        from.send(signal << 2 << protocol << "Tillora 1234" << type << "local" << 0u);
    };
    QString address = "192.168.1.20";
    bool answersIPv6 = true;
    PlayedService avahi([&](const QDBusMessage &call, const QDBusConnection &from) -> QVariantList {
        if (call.member() == "ServiceBrowserNew") {
            // The same service is told twice, once for IPv4 (0) and once for IPv6 (1).
            for (const int protocol : {0, 1})
                tell(from, "ItemNew", protocol);                  // before we know of the browser
            return {QVariant::fromValue(QDBusObjectPath("/browser"))};
        }
        // Without answersIPv6, a question for protocol 1 falls through to the empty answer at the
        // end.
        if (call.member() == "ResolveService" && (answersIPv6 || call.arguments()[1] == 0))
            return {2, 0, call.arguments()[2], type, "local", "till.local", 0, address, QVariant::fromValue(ushort(8790)),
                    QVariant::fromValue(QList<QByteArray>{"rid=R1", "v=1", "odd"}), 0u};
        if (call.member() == "EntryGroupNew")
            return {QVariant::fromValue(QDBusObjectPath("/group"))};
        return {};
    });
    bus.serveAll("org.freedesktop.Avahi", avahi);
    Discovery discovery(bus.ours());
    discovery.browse(type);
    // Both protocols are resolved, yet the two answers must merge into one service with its
    // address listed once.
    ASSERT_TRUE(spinUntil([&] { return avahi.calls.count("ResolveService") == 2 && !discovery.found().isEmpty(); }));
    ASSERT_EQ(discovery.found().size(), 1);
    const FoundService found = discovery.found().first();
    EXPECT_EQ(found.addresses, QStringList{"192.168.1.20"});
    EXPECT_EQ(found.port, 8790);
    // "odd" has no "=", so it must not turn up among the texts.
    EXPECT_EQ(found.texts, (QMap<QString, QString>{{"rid", "R1"}, {"v", "1"}}));

    address = "192.168.1.33";                    // the router gives it another one
    answersIPv6 = false;
    discovery.askAgain();
    EXPECT_TRUE(spinUntil([&] { return discovery.found().first().addresses == QStringList{address}; }));
    answersIPv6 = true;
    // Forgets the earlier questions, so that a count of 1 below means a new one.
    avahi.calls.removeAll("ResolveService");

    const auto desktop = QDBusConnection::connectToBus(bus.address(), "desktop" + bus.address());
    // Only IPv6 goes and comes back. The service still stands on IPv4, so it stays in the list
    // while the new item is resolved once.
    tell(desktop, "ItemRemove", 1);
    tell(desktop, "ItemNew", 1);
    ASSERT_TRUE(spinUntil([&] { return avahi.calls.count("ResolveService") == 1; }));
    EXPECT_EQ(discovery.found().size(), 1);
    // Now both protocols are gone, and only this may empty the list.
    tell(desktop, "ItemRemove", 0);
    tell(desktop, "ItemRemove", 1);
    EXPECT_TRUE(spinUntil([&] { return discovery.found().isEmpty(); }));

    discovery.announce({.name = "Tillora 1234", .type = type, .port = 8790, .texts = {{"rid", "R1"}}});
    EXPECT_TRUE(spinUntil([&] { return avahi.calls.contains("Commit"); }));
    discovery.withdraw();
    EXPECT_TRUE(spinUntil([&] { return avahi.calls.contains("Free"); }));
}

TEST(Firewall, OpensThePortForWhoAsksAndSaysNothingWhereNoneRuns)
{
    // Needed for the list of ports that the handler sends, as for the texts above.
    qDBusRegisterMetaType<QList<QStringList>>();
    PrivateBus bus;
    // Nothing serves the firewall's name on this bus yet, so the check must end in None.
    Firewall none(bus.ours());
    none.check(8790, "wlan0");
    EXPECT_TRUE(spinUntil([&] { return none.state() == Firewall::None; }));

    // Two near misses: 8790 lies outside 1025-8000, and the entry that has 8790 is for udp. The
    // port must therefore count as closed.
    QList<QStringList> ports{{"1025-8000", "tcp"}, {"8790", "udp"}};
    PlayedService firewalld([&](const QDBusMessage &call, const QDBusConnection &) -> QVariantList {
        // An interface without a zone of its own: the default zone has to serve instead.
        if (call.member() == "getZoneOfInterface")
            return {QString()};
        if (call.member() == "getDefaultZone")
            return {"public"};
        if (call.member() == "getZoneByName")
            return {QVariant::fromValue(QDBusObjectPath("/org/fedoraproject/FirewallD1/config/zone/1"))};
        // Changes the list that later questions get, so the state turns to Open only if the port
        // was really added.
        if (call.member() == "addPort")
            ports << QStringList{"8790", "tcp"};
        return {QVariant::fromValue(ports)};
    });
    bus.serveAll("org.fedoraproject.FirewallD1", firewalld);
    Firewall firewall(bus.ours());
    firewall.check(8790, "wlan0");
    ASSERT_TRUE(spinUntil([&] { return firewall.state() == Firewall::Closed; }));
    firewall.open();
    EXPECT_TRUE(spinUntil([&] { return firewall.state() == Firewall::Open; }));
    EXPECT_EQ(firewalld.calls.count("addPort"), 2) << "now, and for good";
}
