/*
 * Lets a page show and choose the theme mode, which is held by ThemeModeController and not here.
 */
#pragma once
#include "core/widgets/page_controller.h"
#include "features/desktop/theme_mode.h"
#include <QtQml/qqmlregistration.h>

// Light, dark or as the desktop has it.
class AppearanceController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int mode READ mode NOTIFY changed FINAL)
public:
    using PageController::PageController;
    // Gives 0 as long as start() has not set m_theme.
    int mode() const { return m_theme ? int(m_theme->mode()) : 0; }
    // Answers for the mode passed in, whichever is chosen now.
    Q_INVOKABLE bool isDark(int mode) const { return m_theme && m_theme->isDark(ThemeMode(mode)); }   // how it would look now
    Q_INVOKABLE void choose(int mode) { launch(m_theme->set(ThemeMode(mode))); }

signals:
    void changed();

protected:
    void start() override;

private:
    std::shared_ptr<ThemeModeController> m_theme;
};
