/*
 * Collects a staff join code and joins the restaurant with it. Typing, pasting, scanning and
 * pictures all lead to enter(), which stores the code and calls submit(); that launches join()
 * only for a code of full length. m_busy is set while an attempt runs and keeps a second one from
 * starting. A refused code is emptied and asked for again.
 */
#include "pages/auth/staff_join_controller.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sign_in_flow.h"
#include "features/auth/sign_in_rules.h"
#include "features/auth/staff_code.h"
#include "pages/camera/pick_qr_picture.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/auth/welcome.h"
#include <QClipboard>
#include <QGuiApplication>

void StaffJoinController::start()
{
    m_code = StaffCode::normalize(m_code);
    // A code that the page was opened with is tried without a key press; an empty or incomplete
    // one stops at the length check in submit().
    QMetaObject::invokeMethod(this, &StaffJoinController::submit, Qt::QueuedConnection);   // once the page can say what it does
}

void StaffJoinController::edit(const QString &text)
{
    const QString code = StaffCode::fromText(text, providers().get<Env>()->site);
    if (code != m_code)
        enter(code);
    else
        emit changed();   // the field drops what belongs to no code
}

void StaffJoinController::enter(const QString &code)
{
    if (m_busy)
        return;
    m_code = code;
    emit changed();
    submit();
}

void StaffJoinController::paste()
{
    const QString text = QGuiApplication::clipboard()->text();
    const QUrl &site = providers().get<Env>()->site;
    // Text that fromQr() doesn't accept is read as if it had been typed.
    enter(StaffCode::fromQr(text, site).value_or(StaffCode::fromText(text, site)));
}

void StaffJoinController::submit()
{
    if (!m_busy && m_code.size() == StaffCode::length)
        launch(join(this));
}

Task<> StaffJoinController::join(Self self)
{
    self->m_busy = true;
    emit self->changed();
    const SignInFlow flow(self->providers());
    try {
        const Account account = co_await whileBusy(self, "Joining…", flow.joinWithStaffCode(self->m_code));
        // After success m_busy stays set, since welcome() leaves for the home page.
        co_await welcome(self.data(), account, [](const Account &person, const SessionState &) { return SignInRules::staffWelcome(person); });
    } catch (const std::exception &problem) {
        if (self) {
            // Only a refused code is counted and emptied. After another failure it stays, so that
            // submit() can try it again.
            const bool isRefused = SignInRules::isRefusedStaffCode(problem);
            self->m_busy = false;
            if (isRefused) {
                ++self->m_refusals;
                self->m_code.clear();
            }
            emit self->changed();
            if (isRefused)
                emit self->codeWanted();
        }
        throw;
    }
}

bool StaffJoinController::take(const QString &scanned)
{
    // True although nothing is taken: on false, readPicture() would say that the picture holds no
    // join code.
    if (m_busy)
        return true;
    const auto code = StaffCode::fromQr(scanned, providers().get<Env>()->site);
    m_otherQr = !code;
    emit changed();
    if (code) {
        emit taken();
        enter(*code);
    }
    return code.has_value();
}

void StaffJoinController::openPicture()
{
    if (!m_busy)
        launch(readPicture(this));
}

Task<> StaffJoinController::readPicture(Self self)
{
    const std::optional<QString> text = co_await pickQrPicture(self);
    if (!self || !text)
        co_return;
    if (text->isEmpty())
        showToast(self, "No QR code found in that picture.", ToastKind::Error);
    else if (!self->take(*text))
        showToast(self, "That isn’t a Tillora join code.", ToastKind::Error);
}

void StaffJoinController::contactSupport()
{
    showSupport(providers(), "Sign-in: staff join code");
}

TILLORA_QML_TYPE("Tillora.Pages", StaffJoinController)
#include "moc_staff_join_controller.cpp"
