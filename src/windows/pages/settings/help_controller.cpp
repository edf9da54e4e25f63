#include "windows/pages/settings/help_controller.h"
#include "core/widgets/qml_type.h"
#include "windows/dialogs/support.h"
#include "windows/shell/navigation.h"
#include <QDate>

QString HelpController::version() const
{
    // The two literals are joined when compiling, so TILLORA_VERSION has to be a string literal
    // itself.
    return QStringLiteral("Tillora " TILLORA_VERSION);
}

QString HelpController::rights() const
{
    return QStringLiteral("© %1 Tillora. All rights reserved.").arg(QDate::currentDate().year());
}

void HelpController::contactSupport()
{
    showSupport(this, providers(), "Windows settings");
}

void HelpController::signOut()
{
    launch(askAndSignOut(this, providers()));
}

TILLORA_QML_TYPE("Tillora.Windows", HelpController)
#include "moc_help_controller.cpp"
