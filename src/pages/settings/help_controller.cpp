/*
 * Answers the help page's few requests: version and rights as texts, support and signing out
 * through shared dialogs.
 */
#include "pages/settings/help_controller.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/support.h"
#include "pages/shell/navigation.h"
#include <QDate>

QString HelpController::version() const
{
    // The two literals are joined when compiling, so TILLORA_VERSION must be a string literal
    // itself.
    return QStringLiteral("Tillora " TILLORA_VERSION);
}

QString HelpController::rights() const
{
    return QStringLiteral("© %1 Tillora. All rights reserved.").arg(QDate::currentDate().year());
}

void HelpController::contactSupport()
{
    showSupport(providers(), "Windows settings");
}

void HelpController::signOut()
{
    launch(askAndSignOut(this, providers()));
}

TILLORA_QML_TYPE("Tillora.Pages", HelpController)
#include "moc_help_controller.cpp"
