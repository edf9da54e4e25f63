#pragma once
#include <QtGlobal>

// Keeps tests away from the keyring, tray and messages of whoever runs them.
inline void leaveDesktopAlone()
{
    for (const char *bus : {"DBUS_SESSION_BUS_ADDRESS", "DBUS_SYSTEM_BUS_ADDRESS"})
        qputenv(bus, "unix:path=/nowhere");
}
