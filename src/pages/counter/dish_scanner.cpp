/*
 * Decides whether typed text is a scanned code, by the current menu and the label format in the
 * hardware settings. componentComplete() has to run first, since isCode() reads both of the live
 * values fetched there.
 */
#include "pages/counter/dish_scanner.h"
#include "core/widgets/page_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/hardware/code_match.h"
#include "features/hardware/hardware_settings.h"
#include <algorithm>

void DishScanner::componentComplete()
{
    FormScanner::componentComplete();
    Providers &providers = providersOf(this);
    const SignedIn *person = providers.get<SessionController>()->whoIsSignedIn();
    m_menu = menuProvider(providers, person ? person->activeRestaurant().id : QString());
    m_hardware = hardwareSettingsProvider(providers);
}

bool DishScanner::isCode(const QQuickItem &field, const QString &typed) const
{
    // The range '0' to '9' leaves out the digits of other scripts. A phone number of 10 digits
    // fails this test and has to pass one of the others.
    const bool isArticle = typed.size() == 13 && std::ranges::all_of(typed, [](QChar digit) { return digit >= '0' && digit <= '9'; });
    return isArticle || FormScanner::isCode(field, typed)
        || !std::holds_alternative<UnknownCode>(matchCode(m_menu->valueOr({}), typed, m_hardware->valueOr({}).labelFormat()));
}

TILLORA_QML_TYPE("Tillora.Pages", DishScanner)
#include "moc_dish_scanner.cpp"
