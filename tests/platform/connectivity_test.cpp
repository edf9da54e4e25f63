/*
 * Plays NetworkManager on a private bus and checks how its states turn into being online, with a
 * signal for changes and another for the network's return.
 */
#include "platform/connectivity.h"
#include "support/private_bus.h"
#include "support/wait.h"
#include <gtest/gtest.h>

class NetworkManager : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.NetworkManager")
public slots:
    // In NetworkManager's numbering 20 is disconnected. It contradicts the assumption of being
    // online, hence the first change.
    uint state() const { return 20; }
signals:
    void StateChanged(uint state);
};

TEST(Connectivity, FollowsTheNetworkAndCountsAsOnlineWhenNobodyCanTell)
{
    const PrivateBus bus;
    EXPECT_TRUE(Connectivity(bus.ours()).isOnline());
    NetworkManager manager;
    bus.serve("org.freedesktop.NetworkManager", "/org/freedesktop/NetworkManager", manager);
    Connectivity connectivity(bus.ours());
    int changes = 0, returns = 0;
    QObject::connect(&connectivity, &Connectivity::changed, [&] { ++changes; });
    QObject::connect(&connectivity, &Connectivity::returned, [&] { ++returns; });
    ASSERT_TRUE(spinUntil([&] { return changes == 1; }));
    EXPECT_FALSE(connectivity.isOnline());
    for (const uint state : {40u, 60u, 60u, 70u})   // connecting, behind a sign-in page twice, the whole internet
        emit manager.StateChanged(state);
    ASSERT_TRUE(spinUntil([&] { return returns == 2; }));
    EXPECT_TRUE(connectivity.isOnline());
    // Going offline and coming online make two changes. The network's return was told twice in the
    // same time, so that signal doesn't depend on a change.
    EXPECT_EQ(changes, 2);
}

#include "connectivity_test.moc"
