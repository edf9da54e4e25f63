/*
 * Works out what a UPI payment code holds for one amount, and keeps it current while the dialog is
 * open. start() follows the money accounts and the session; a change in either emits changed(),
 * after which upiId() and link() are read anew. showPayQr() returns true only if setting up was
 * asked for and the PIN was given.
 */
#include "pages/counter/dialogs/pay_qr_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/billing/payment.h"
#include "features/billing/upi.h"
#include "features/data/live_records.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/security/pin_questions.h"

Task<bool> showPayQr(const QObject *page, Restaurant restaurant, qint64 paise)
{
    // The page may go during either question, so it is looked at after each.
    const QPointer<const QObject> here(page);
    const auto setsUp = co_await askForm<bool>(page, "PayQrDialog", new PayQrForm(std::move(restaurant), paise));
    co_return setsUp && here && co_await requirePin(here, PinAction::Settings) && here;
}

void PayQrForm::start()
{
    m_accounts = moneyAccountsProvider(providers(), m_restaurant.id);
    connect(m_accounts.get(), &LiveBase::changed, this, &PayQrForm::changed);
    connect(providers().get<SessionController>().get(), &SessionController::changed, this, &PayQrForm::followRestaurant);
    followRestaurant();
}

void PayQrForm::followRestaurant()
{
    const SignedIn *signedIn = providers().get<SessionController>()->whoIsSignedIn();
    // When nobody is signed in, or the account no longer has this restaurant, the copy already
    // held stays.
    if (const Restaurant *now = signedIn ? signedIn->account.restaurantById(m_restaurant.id) : nullptr)
        m_restaurant = *now;
    emit changed();
}

QString PayQrForm::amount() const
{
    return formatPaise(m_paise, currencySymbol(m_restaurant.currencyCode()));
}

QString PayQrForm::upiId() const
{
    // While the accounts load there is no id yet, and so no link either.
    const auto id = isLoading() ? std::nullopt : upiIdFor(m_restaurant, m_accounts->valueOr({}));
    return id && isValidUpiId(*id) ? id->trimmed() : QString();
}

QString PayQrForm::link() const
{
    return upiId().isEmpty() ? QString() : upiLink(upiId(), m_restaurant.name, m_paise);
}

TILLORA_QML_TYPE("Tillora.Pages", PayQrForm)
#include "moc_pay_qr_form.cpp"
