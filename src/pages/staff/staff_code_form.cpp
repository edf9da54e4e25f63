/*
 * Puts a join code into the words that people read, scan or paste. Role, rights and expiry come
 * from the invite in m_code, and the addresses from the site in Env. Both ways of copying write to
 * the clipboard and then show a toast.
 */
#include "pages/staff/staff_code_form.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/staff/perms.h"
#include "pages/dialogs/dialogs.h"
#include "pages/staff/staff_controller.h"
#include <QClipboard>
#include <QGuiApplication>

// Free of the form, so that StaffController::copyCode() can use it for a row of its list; page
// only serves the toast.
void copyStaffCode(const QObject *page, const NewStaffCode &code, const QString &restaurant)
{
    QGuiApplication::clipboard()->setText("Your Tillora join code for " + restaurant + ": " + StaffCode::display(code.code) + " (works once, until "
                                          + staffClock(code.invite.expiresAt) + ")");
    showToast(page, "Code copied", ToastKind::Success);
}

QString StaffCodeForm::role() const
{
    return staffRoleLabel(m_code.invite.role);
}

QString StaffCodeForm::rights() const
{
    return isKitchen() ? QString() : permCount(m_code.invite.effectivePerms().size());
}

QString StaffCodeForm::until() const
{
    return staffClock(m_code.invite.expiresAt);
}

QString StaffCodeForm::link() const
{
    return JoinLink::forCode(m_code.code, providers().get<Env>()->site);
}

QString StaffCodeForm::webApp() const
{
    return providers().get<Env>()->site.host();
}

void StaffCodeForm::copyInvitation()
{
    // Both invitations close with this: the code in its spaced form and how long it lasts.
    const QString ending = StaffCode::display(m_code.code) + (isKitchen() ? " in Tillora" : "") + " (works once, until " + until() + ").";
    QGuiApplication::clipboard()->setText(isKitchen() ? "Tillora kitchen display for " + m_restaurant + ": open " + link() + " on the kitchen tablet, or type the join code " + ending
                                                      : "Join " + m_restaurant + " on Tillora: " + link() + "\nTap the link to install the app and you are signed in. Or type the join code " + ending);
    showToast(this, "Link and code copied", ToastKind::Success);
}

void StaffCodeForm::showQr()
{
    // The lambda captures nothing on purpose of lifetime: its arguments are copied into the
    // coroutine, while captures would die with the lambda at the end of this statement. The dialog
    // gets a form of its own with the same code.
    launch([](QPointer<StaffCodeForm> self, StaffCodeForm *form) -> Task<> { (void)co_await askForm<bool>(self, "StaffQrDialog", form); }(
        this, new StaffCodeForm(m_code, m_restaurant)));
}

TILLORA_QML_TYPE("Tillora.Pages", StaffCodeForm)
#include "moc_staff_code_form.cpp"
