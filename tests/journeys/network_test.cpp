// Two tills of one restaurant on the same Wi-Fi.
#include "core/async/async.h"
#include "features/lan/lan_controller.h"
#include "features/lan/lan_messages.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "support/wait.h"
#include <QQuickItem>
#include <gtest/gtest.h>

static Task<> ask(std::shared_ptr<LanController> lan, LanAdvert host)
{
    co_await lan->join(host);
}

TEST(Network, ASecondTillPairsWithTheHostByItsCode)
{
    DemoTill counter, second(&counter);
    Person owner(counter.till(), "network"), waiter(second.till(), "network-second");
    for (DemoTill *device : {&counter, &second}) {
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
    const QString code = counter.till().providers.get<LanController>()->state().pairing->encode();

    waiter.click("Type code");
    waiter.fill("Host code", "tilan:127.0.0.1");
    waiter.sees("That is not a Tillora host code");
    waiter.fill("Host code", "tilan:127.0.0.1:8790:another:123456789012");
    waiter.sees("That host is for another restaurant");
    waiter.fill("Host code", code);
    waiter.sees("Host found: 127.0.0.1");
    waiter.press("Return");
    waiter.sees("Connected to the host");
    owner.sees("2 devices connected, this one included");

    waiter.click("Disconnect");
    waiter.sees("Disconnect from 127.0.0.1?");
    waiter.press("Return");
    waiter.sees("Local network is off");
    owner.sees("1 device connected, this one included");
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
    const LanPairing host = *counter.till().providers.get<LanController>()->state().pairing;
    const auto lan = phone.till().providers.get<LanController>();
    waitFor(lan->startFor(host.restaurantId, "Ravi"));
    launch("Asking to join", ask(lan, {host.restaurantId, lanFingerprint(host.key), "Asha", "Counter", host.host, host.port}));

    owner.until([&] { return owner.find("Allow"); }, "the phone's question shows");
    EXPECT_FALSE(owner.find("Allow")->isEnabled());
    owner.click("Allow");
    owner.sees("2 devices connected, this one included");
}
