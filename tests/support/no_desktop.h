#pragma once
#include <QtGlobal>
#include <ctime>

// Keeps tests away from the keyring, tray and messages of whoever runs them.
inline void leaveDesktopAlone()
{
    for (const char *bus : {"DBUS_SESSION_BUS_ADDRESS", "DBUS_SYSTEM_BUS_ADDRESS"})
        qputenv(bus, "unix:path=/nowhere");
}

// Tests run where the restaurants are: whoever takes the world's time for the local one is 5½ hours off. This comes before all that a
// test keeps from the start, such as the moment of a bill.
[[gnu::constructor(101)]] inline void liveInIndia()
{
    qputenv("TZ", "Asia/Kolkata");
    tzset();
}
