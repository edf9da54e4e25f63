#include "pages/dialogs/policy_pages.h"
#include "core/widgets/qml_type.h"
#include "features/support/support_message.h"
#include "platform/opening.h"
#include "pages/dialogs/dialogs.h"

QStringList PolicyPages::titles() const
{
    QStringList titles;
    for (const Policy &policy : policies(*providers().get<Env>()))
        titles << policy.title;
    return titles;
}

bool PolicyPages::open(int index)
{
    const QUrl page = policies(*providers().get<Env>())[index].page;
    const bool opened = openLink(page);
    if (!opened)
        showToast(this, "Could not open the browser. Visit " + page.toString());
    return opened;
}

TILLORA_QML_TYPE("Tillora.Pages", PolicyPages)
#include "moc_policy_pages.cpp"
