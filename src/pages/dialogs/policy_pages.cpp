/*
 * Lists the titles of the policies and opens one of them in the browser; both read the same list
 * from Env, so a position in titles() is the index that open() takes.
 */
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

void PolicyPages::open(int index)
{
    launch(openNow(this, policies(*providers().get<Env>())[index].page));
}

Task<> PolicyPages::openNow(QPointer<PolicyPages> self, QUrl page)
{
    // The page may close during this wait, so `self` is looked at again before either outcome is
    // told.
    const bool opens = co_await openLink(page);
    if (self && opens)
        emit self->opened();
    else if (self)
        showToast(self, "Could not open the browser. Visit " + page.toString());
}

TILLORA_QML_TYPE("Tillora.Pages", PolicyPages)
#include "moc_policy_pages.cpp"
