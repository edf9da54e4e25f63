/*
 * Recognises the API errors that refuse one more way to sign in, and explains them. One table
 * serves both: a code listed in titles counts as a link refusal and takes its heading from there.
 */
#include "pages/auth/link_refusal.h"
#include "pages/dialogs/dialogs.h"
#include <QHash>

static const QHash<QString, QString> titles{
    {"phone-taken", "Number is on another account"}, {"email-taken", "Email is on another account"}, {"google-taken", "Google is on another account"},
    {"link-exists", "Could not add it"},             {"link-staff", "Could not add it"},             {"link-support", "Could not add it"},
};

bool isLinkRefusal(const std::exception &error)
{
    // Null for other types of exception, which are then no link refusal.
    const auto *refusal = dynamic_cast<const ApiException *>(&error);
    return refusal && titles.contains(refusal->code);
}

Task<bool> showLinkRefused(const QObject *page, ApiException refusal)
{
    const Confirmation explanation{.title = titles.value(refusal.code), .message = refusal.message, .confirmLabel = "Contact support", .cancel = "Close"};
    co_return co_await askToConfirm(page, explanation);
}
