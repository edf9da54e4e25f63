// Two tills of one restaurant on the same Wi-Fi.
#include "core/async/async.h"
#include "features/lan/lan_controller.h"
#include "features/lan/lan_messages.h"
#include "journeys/person.h"
#include "platform/discovery.h"
#include "support/private_bus.h"
#include "support/screens/demo_till.h"
#include "support/wait.h"
#include <QDBusArgument>
#include <QDBusMetaType>
#include <QQuickItem>
#include <gtest/gtest.h>

// A coroutine that takes its arguments by value, so its frame keeps the controller and the host
// alive while it waits for an answer.
static Task<> ask(std::shared_ptr<LanController> lan, LanAdvert host)
{
    co_await lan->join(host);
}

TEST(Network, ASecondTillPairsWithTheHostByItsCode)
{
    // The second till is made from the first, which makes them two devices of one restaurant.
    DemoTill counter, second(&counter);
    Person owner(counter.till(), "network"), waiter(second.till(), "network-second");
    for (DemoTill *device : {&counter, &second}) {
        // Port 0 lets the system pick a free one, so tests don't fight over a fixed port. It is
        // put in place before the till signs in and opens.
        device->till().providers.use(std::make_shared<LanPort>(LanPort{0}));
        device->signIn();
        device->till().open();
        device->till().window().resize(1440, 900);
    }
    for (Person *person : {&owner, &waiter}) {
        person->click("Settings");
        person->click("Local network");
        person->sees("Local network is off");
    }
    owner.click("Use as host");
    owner.sees("This device is the host");
    // There is a pairing once the device is the host, so this has to come after the line above.
    const QString code = counter.till().providers.get<LanController>()->state().pairing->encode();

    waiter.click("Type code");
    // Three codes fail in turn: one that is cut short, one of another restaurant, and below the
    // right one with its last four characters replaced. The first two are refused while typing,
    // the third by the host itself.
    waiter.fill("Host code", "tilan:127.0.0.1");
    waiter.sees("That is not a Tillora host code");
    waiter.fill("Host code", "tilan:127.0.0.1:8790:another:123456789012");
    waiter.sees("That host is for another restaurant");
    waiter.fill("Host code", code.chopped(4) + "4321");
    waiter.press("Return");
    waiter.sees("The host refused this device");
    waiter.seesNo("Paired with 127.0.0.1");
    waiter.click("Type a code");
    waiter.fill("Host code", code);
    waiter.sees("Host found: 127.0.0.1");
    waiter.press("Return");
    waiter.sees("Paired with 127.0.0.1");
    waiter.sees("Connected to the host");
    // The count includes the host, so one till that joins makes two, and leaving brings it back to
    // one.
    owner.sees("2 devices connected, this one included");

    waiter.click("Disconnect");
    waiter.sees("Disconnect from 127.0.0.1?");
    // Confirmed by keyboard alone.
    waiter.press("Tab");
    waiter.press("Return");
    waiter.sees("Local network is off");
    owner.sees("1 device connected, this one included");
}

TEST(Network, AnotherHostIsThereToBeJoinedAsSoonAsOnesOwnIsGone)
{
    // Qt has to know this type before a list of byte arrays can travel over D-Bus, as the texts of
    // the service do.
    qDBusRegisterMetaType<QList<QByteArray>>();
    // Declared first, so that it outlives the tills and the service that use it.
    PrivateBus bus;
    DemoTill counter, second(&counter);
    // Another host of the same restaurant, with a fingerprint of its own. It exists just as an
    // announcement.
    const LanAdvert bar{.restaurantId = counter.demo.restaurantId, .fingerprint = "0123abcd", .name = "Ravi", .deviceName = "Bar"};
    // Plays the part of Avahi that discovery uses. A new browser is told of the Bar at once, and
    // resolving that name gives its address, port and texts. Other calls get an empty reply.
    PlayedService avahi([&](const QDBusMessage &call, const QDBusConnection &from) -> QVariantList {
        if (call.member() == "ServiceBrowserNew") {
            auto found = QDBusMessage::createSignal("/browser", "org.freedesktop.Avahi.ServiceBrowser", "ItemNew");
            // Sent ahead of the reply that names the browser, on the same path as that reply
            // gives.
            from.send(found << 2 << 0 << bar.serviceName() << LanAdvert::serviceType << "local" << 0u);
            return {QVariant::fromValue(QDBusObjectPath("/browser"))};
        }
        if (call.member() != "ResolveService")
            return {};
        QList<QByteArray> texts;
        // Service texts go as "key=value" in bytes.
        for (const auto &[key, value] : bar.toTexts().asKeyValueRange())
            texts << (key + '=' + value).toUtf8();
        // The name comes back as it was asked for. The port is cast, as D-Bus tells a 16-bit
        // number from an int.
        return {2, 0, call.arguments()[2], LanAdvert::serviceType, "local", "bar.local", 0, "192.168.1.20", QVariant::fromValue(ushort(8790)), QVariant::fromValue(texts), 0u};
    });
    bus.serveAll("org.freedesktop.Avahi", avahi);
    // The second till alone looks on the private bus, and so finds the Bar.
    second.till().providers.use(std::make_shared<Discovery>(bus.ours()));
    for (DemoTill *device : {&counter, &second}) {
        device->till().providers.use(std::make_shared<LanPort>(LanPort{0}));
        device->signIn();
    }
    const auto host = counter.till().providers.get<LanController>(), lan = second.till().providers.get<LanController>();
    waitFor(host->startFor(bar.restaurantId, "Asha"));
    // Hosting has to be on before the second till pairs, as the pairing is dereferenced below.
    waitFor(host->setHosting(true));
    waitFor(lan->startFor(bar.restaurantId, "Om"));
    waitFor(lan->pair(*host->state().pairing));

    Person cashier(second.till(), "network-taken-over");
    second.till().open();
    second.till().window().resize(1440, 900);
    cashier.click("Settings");
    cashier.click("Local network");
    cashier.sees("Connected to the host");
    // The Bar is announced already, but isn't offered while the till's own host is there.
    cashier.seesNo("Ask to join");
    counter.close();
    cashier.sees("Looking for the host…");
    cashier.click("Ask to join");
    cashier.sees("Asking Ravi · Bar");
    // Nobody answers for the Bar, so the question is called off.
    cashier.click("Cancel");
}

// Its question appears where something else could be clicked just before, such as the answer to another device.
TEST(Network, NobodyIsLetInByAClickThatWasMeantForSomethingElse)
{
    DemoTill counter, phone(&counter);
    Person owner(counter.till(), "network-door");
    for (DemoTill *device : {&counter, &phone}) {
        device->till().providers.use(std::make_shared<LanPort>(LanPort{0}));
        device->signIn();
    }
    counter.till().open();
    counter.till().window().resize(1440, 900);
    owner.click("Settings");
    owner.click("Local network");
    owner.click("Use as host");
    owner.sees("This device is the host");
    // Copied while the host is on. The phone builds its request from these fields instead of
    // searching the network.
    const LanPairing host = *counter.till().providers.get<LanController>()->state().pairing;
    const auto lan = phone.till().providers.get<LanController>();
    waitFor(lan->startFor(host.restaurantId, "Ravi"));
    // Launched and not waited for: joining lasts until the owner answers, and the owner is moved
    // by this same test.
    launch("Asking to join", ask(lan, {host.restaurantId, lanFingerprint(host.key), "Asha", "Counter", host.host, host.port}));

    owner.until([&] { return owner.find("Allow"); }, "the phone's question shows");
    // The button shows before it can be used, so a click that was already on its way to this spot
    // does nothing.
    EXPECT_FALSE(owner.find("Allow")->isEnabled());
    owner.click("Allow");
    // Once the button is enabled, a click on it lets the phone in.
    owner.sees("2 devices connected, this one included");
}
