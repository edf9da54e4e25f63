/*
 * Lists how the signed-in person can sign in, and leads them to support if they want the account
 * deleted. The list and the identity line are built from the session's account on each read, and
 * session changes are forwarded so that QML reads them again. Nothing is deleted here: a confirmed
 * question only opens the contact page.
 */
#include "pages/auth/sign_in_methods.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"

void SignInMethods::start()
{
    connect(providers().get<SessionController>().get(), &SessionController::changed, this, &SignInMethods::changed);
}

QVariantList SignInMethods::methods() const
{
    const SignedIn *now = providers().get<SessionController>()->whoIsSignedIn();
    const OwnerUser person = now ? now->account.user : OwnerUser();
    // The list is empty when nobody is signed in or the account has none of the three. With at
    // least one, phone and email both get a row, even without a value; Google gets one only when
    // linked.
    if (!person.phone && !person.email && !person.google)
        return {};
    QVariantList methods{QVariantMap{{"text", "Mobile number"}, {"icon", "phone"}, {"value", person.phone ? phoneText(*person.phone) : QString()}, {"page", "PhoneLinkPage"}},
                         QVariantMap{{"text", "Email"}, {"icon", "mail"}, {"value", person.email.value_or(QString())}, {"page", "ContactPage"}}};
    if (person.google)
        methods << QVariantMap{{"text", "Google"}, {"icon", "customer"}, {"value", "Linked"}};
    return methods;
}

QString SignInMethods::identity() const
{
    const SignedIn *now = providers().get<SessionController>()->whoIsSignedIn();
    if (!now)
        return {};
    const QString name = now->account.user.fullName.value_or(QString()).trimmed();
    // A name made of spaces counts as missing, and the line then starts with the ID.
    return (name.isEmpty() ? QString() : name + " · ") + "Tillora ID " + now->account.user.id + " · To change or remove one, contact support from Help.";
}

void SignInMethods::askToDeleteAccount()
{
    if (const SignedIn *now = providers().get<SessionController>()->whoIsSignedIn())
        launch(askForDeletion(this, now->activeRestaurant().isOwner()));
}

Task<> SignInMethods::askForDeletion(QPointer<SignInMethods> self, bool isOwner)
{
    // Without the stripping, a site that ends in a slash would get two before "contact".
    const QUrl contact(self->providers().get<Env>()->site.toString(QUrl::StripTrailingSlash) + "/contact");
    const QString lost = isOwner ? "Your account and every restaurant you own are erased: bills, tables, menu, stock, money, images and staff logins. It cannot be undone."
                                 : "Your staff login is erased; the restaurant keeps its bills.";
    const Confirmation question{.title = "Delete your account?", .message = "Our support team deletes accounts after confirming it is you. " + lost,
                                .confirmLabel = "Contact support", .danger = true};
    // The page may close while the question is open, so self is tested after the answer.
    if (co_await askToConfirm(self, question) && self)
        openOrCopy(self, contact, contact.toString(), "No browser found. " + contact.toString() + " copied.");
}

TILLORA_QML_TYPE("Tillora.Pages", SignInMethods)
#include "moc_sign_in_methods.cpp"
