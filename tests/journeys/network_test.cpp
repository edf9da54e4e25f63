// Two tills of one restaurant on the same Wi-Fi.
#include "features/lan/lan_controller.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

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
