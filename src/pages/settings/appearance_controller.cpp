/*
 * Ties the page to the shared theme controller and passes that one's changes on as its own.
 */
#include "pages/settings/appearance_controller.h"
#include "core/widgets/qml_type.h"

void AppearanceController::start()
{
    m_theme = providers().get<ThemeModeController>();
    connect(m_theme.get(), &ThemeModeController::changed, this, &AppearanceController::changed);
    // Until here mode() gave 0, so bindings must read it again.
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", AppearanceController)
#include "moc_appearance_controller.cpp"
