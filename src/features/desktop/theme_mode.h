#pragma once
// Light, dark or as the desktop has it: chosen by the person, kept on this device.
#include "core/db/app_database.h"
#include "platform/appearance.h"

enum class ThemeMode { System, Light, Dark };

ThemeMode storedThemeMode(Tx &tx);

class Providers;

class ThemeModeController : public QObject, public std::enable_shared_from_this<ThemeModeController> {
    Q_OBJECT
public:
    ThemeModeController(std::shared_ptr<AppDatabase> database, std::shared_ptr<DesktopAppearance> desktop);
    static std::shared_ptr<ThemeModeController> build(Providers &providers);

    void start(ThemeMode stored);
    Task<> set(ThemeMode mode);   // the screen changes at once, and is right even when storing fails
    ThemeMode mode() const { return m_mode; }
    bool isDark(ThemeMode mode) const;
    bool isDark() const { return isDark(m_mode); }

signals:
    void changed();               // the mode, or how it looks

private:
    std::shared_ptr<AppDatabase> m_database;
    std::shared_ptr<DesktopAppearance> m_desktop;
    ThemeMode m_mode = ThemeMode::System;
};
