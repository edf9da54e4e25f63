/*
 * Shows what is still to be paid for a delivery, offers a UPI link for it and records the payment.
 * start() follows the money accounts and the deliveries, and passes on their changes as changed().
 * The getters work out their values anew from these on each call, so the amount, the link and
 * canConfirm() all follow the same due(). confirm() starts record(), which answers the dialog once
 * the billing service is done.
 */
#include "pages/delivery/prepaid_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/account/restaurant_profile.h"
#include "features/auth/session_controller.h"
#include "features/billing/upi.h"
#include "features/data/live_records.h"
#include "features/delivery/delivery_money.h"
#include "features/selling/billing_service.h"
#include "features/setup/upi_qr.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/message_customer.h"

Task<> showPrepaid(const QObject *page, Restaurant restaurant, Bill bill)
{
    co_await askForm<bool>(page, "PrepaidDialog", new PrepaidForm(std::move(restaurant), std::move(bill)));
}

void PrepaidForm::start()
{
    m_accounts = moneyAccountsProvider(providers(), m_restaurant.id);
    m_deliveries = deliveriesProvider(providers(), m_restaurant.id);
    connect(m_accounts.get(), &LiveBase::changed, this, &PrepaidForm::changed);
    connect(m_deliveries.get(), &LiveBase::changed, this, &PrepaidForm::changed);
    emit changed();
}

const Delivery *PrepaidForm::delivery() const
{
    static const Deliveries none;
    // Null before start() has run and while no delivery has the bill's id; callers then fall back
    // to the bill, as due() does with its full total. The pointer is meant for use at once, not to
    // be kept until the deliveries change.
    return m_deliveries ? m_deliveries->valueOr(none).find(m_bill.id) : nullptr;
}

qint64 PrepaidForm::due() const
{
    return delivery() ? stillToCome(*delivery()) : m_bill.total;
}

QString PrepaidForm::amount() const
{
    return formatPaise(due(), currencySymbol(m_restaurant.currencyCode()));
}

QString PrepaidForm::about() const
{
    const QString bill = "Bill " + m_bill.number + (m_bill.customer ? QStringLiteral(" · ") + m_bill.customer->name : QString()) + '.';
    return delivery() && isSaidPaid(*delivery()) ? bill + " Its guest says that it is paid." : bill;
}

QList<MoneyAccount> PrepaidForm::usable() const
{
    return m_accounts ? upiQrAccounts(m_accounts->valueOr({})) : QList<MoneyAccount>();
}

QVariantList PrepaidForm::accounts() const
{
    QVariantList all;
    for (const MoneyAccount &account : usable())
        all << QVariantMap{{"value", account.id}, {"text", account.name}};
    return all;
}

// The picked one, else the one of the QR on bills, else the first.
MoneyAccount PrepaidForm::chosen() const
{
    return upiAccountToPay(usable(), m_picked.isEmpty() ? RestaurantProfile::of(m_restaurant).upiAccount : m_picked);
}

void PrepaidForm::pick(const QString &accountId)
{
    m_picked = accountId;
    emit changed();
}

QString PrepaidForm::link() const
{
    // Empty without a UPI ID or when nothing is left to pay. The restaurant's name is cut to 40
    // characters for the link only; the message in send() has it in full.
    return upiId().isEmpty() || due() < 1 ? QString() : upiLink(upiId(), m_restaurant.name.left(40), due(), m_bill.number);
}

void PrepaidForm::send()
{
    std::optional<QString> phone = delivery() ? delivery()->customerPhone : std::nullopt;        // corrected since, perhaps
    // The bill's number is only the second choice. Both may be missing, and messageCustomer() then
    // gets no number.
    if (!phone && m_bill.customer)
        phone = m_bill.customer->phone;
    messageCustomer(this, phone, "Please pay " + amount() + " to " + m_restaurant.name + " for order " + m_bill.number + " with any UPI app: " + link());
}

void PrepaidForm::confirm()
{
    // Account and amount are fixed here, so a change of the deliveries or of the picked account
    // during the recording does not alter the payment.
    if (canConfirm())
        launch(record(this, {account(), due()}));
}

Task<> PrepaidForm::record(QPointer<PrepaidForm> self, Payment payment)
{
    // Lasts until the coroutine ends. canConfirm() is false while m_busy is set, which keeps a
    // second tap from recording the payment again.
    const auto busy = during(self, &PrepaidForm::m_busy);
    const auto billing = self->providers().get<BillingService>();
    const QString number = self->m_bill.number;
    co_await billing->deliveryPrepaid(self->m_restaurant, self->m_bill, payment, self->providers().get<SessionController>()->actor());
    // The form may be gone after the wait; only the toast and the answer are left out then, as the
    // billing call has already returned.
    if (!self)
        co_return;
    showToast(self, QStringLiteral("Prepaid · ") + number, ToastKind::Success);
    emit self->answered(true);
}

TILLORA_QML_TYPE("Tillora.Pages", PrepaidForm)
#include "moc_prepaid_form.cpp"
