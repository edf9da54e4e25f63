/*
 * Holds the chosen theme in memory and stores it in the database under one key. The stored mode is
 * read with storedThemeMode() and handed to start(); later choices go through set(), which
 * announces the mode before it writes. Changes of the desktop's own look are passed on through the
 * same signal.
 */
#include "features/desktop/theme_mode.h"
#include "core/db/key_values.h"
#include "core/enum_names.h"
#include "core/providers.h"

static const QString key = QStringLiteral("theme.mode");
static constexpr EnumNames<ThemeMode, 3> names{{"system", "light", "dark"}};

ThemeMode storedThemeMode(Tx &tx)
{
    // A missing value and an unknown name both give System.
    return names.find(getValue(tx, key).value_or(QString())).value_or(ThemeMode::System);
}

ThemeModeController::ThemeModeController(std::shared_ptr<AppDatabase> database, std::shared_ptr<DesktopAppearance> desktop)
    : m_database(std::move(database)), m_desktop(std::move(desktop))
{
    connect(m_desktop.get(), &DesktopAppearance::changed, this, &ThemeModeController::changed);
}

std::shared_ptr<ThemeModeController> ThemeModeController::build(Providers &providers)
{
    return std::make_shared<ThemeModeController>(providers.get<AppDatabase>(), providers.get<DesktopAppearance>());
}

void ThemeModeController::start(ThemeMode stored)
{
    m_mode = stored;
    emit changed();
}

Task<> ThemeModeController::set(ThemeMode mode)
{
    const auto self = shared_from_this();
    if (mode == m_mode)
        co_return;
    start(mode);
    // System is passed on as no value, which storedThemeMode() reads back as System.
    const auto store = [mode](Tx &tx) { setValue(tx, key, mode == ThemeMode::System ? std::nullopt : std::optional(names[mode])); };
    co_await m_database->transaction(store);
}

bool ThemeModeController::isDark(ThemeMode mode) const
{
    // The desktop is asked at each call, so System follows it without a new start().
    return mode == ThemeMode::System ? m_desktop->isDark() : mode == ThemeMode::Dark;
}

#include "moc_theme_mode.cpp"
