/*
 * Takes a waiting sign-in link from AppLinks, looks up whose account it opens, asks unless the
 * person has agreed already, then collects the account and welcomes them. One link is followed at
 * a time: while m_busy is set takeLink returns, and setBusy(false) calls it again.
 */
#include "pages/auth/link_sign_in.h"
#include "core/widgets/qml_type.h"
#include "features/auth/app_links.h"
#include "features/auth/sign_in_rules.h"
#include "pages/auth/welcome.h"
#include "pages/dialogs/dialogs.h"

void LinkSignIn::start()
{
    m_links = providers().get<AppLinks>();
    connect(m_links.get(), &AppLinks::signInChanged, this, &LinkSignIn::takeLink);
    QMetaObject::invokeMethod(this, &LinkSignIn::takeLink, Qt::QueuedConnection);   // once its page can show a question
}

void LinkSignIn::takeLink()
{
    if (m_busy)
        return;
    const bool agreed = m_links->isAgreed();
    if (const auto secret = m_links->take())
        launch(follow(this, *secret, agreed));
}

Task<> LinkSignIn::follow(Self self, QString secret, bool agreed)
{
    self->setBusy(true);
    std::exception_ptr problem;
    try {
        // After a successful welcome busy stays set, because co_return skips the reset below; if
        // welcome throws, the reset is reached.
        if (const auto account = co_await collect(self, secret, agreed))
            co_return co_await welcome(self.data(), *account, &SignInRules::welcomeAfterSignIn);
    } catch (...) {
        // Kept and thrown again at the end, so that busy is reset first and the error still gets
        // out.
        problem = std::current_exception();
    }
    if (self)
        self->setBusy(false);
    if (problem)
        std::rethrow_exception(problem);
}

// Nothing when the link is too old or the person says no.
Task<std::optional<Account>> LinkSignIn::collect(Self self, QString secret, bool agreed)
{
    const SignInFlow flow(self->providers());
    // There are two texts because the link can expire at two points: at the peek, or later, while
    // the question was open.
    QString tooLate = "That sign-in link has expired or was already used. In the web app, click Open in the Windows app again.";
    std::optional<Account> account;
    try {
        const PcLinkAccount owner = co_await flow.peekPcLink(secret);
        const Confirmation question{
            .title = "Sign in as " + owner.label() + "?",
            .message = "The Tillora web app on this PC asked to open this account here. This PC gets its own session, listed under "
                       "Signed-in devices. Only continue if you clicked Open in the Windows app just now.",
            .confirmLabel = "Sign in"};
        if (!agreed && !co_await askToConfirm(self, question))
            co_return std::nullopt;
        tooLate = "That sign-in link has expired. In the web app, click Open in the Windows app again.";
        account = co_await flow.collectPcLink(secret);
    } catch (const PcLoginExpired &) {
    }
    // Without an account here, PcLoginExpired was caught; somebody who said no has returned
    // earlier and sees no warning.
    if (self && !account)
        showToast(self, tooLate, ToastKind::Warning);
    co_return account;
}

void LinkSignIn::setBusy(bool busy)
{
    m_busy = busy;
    emit changed();
    if (!busy)
        takeLink();   // one may have come meanwhile
}

TILLORA_QML_TYPE("Tillora.Pages", LinkSignIn)
#include "moc_link_sign_in.cpp"
