/*
 * Turns the payments loaded so far into rows of finished text, and leads from a row to its bill.
 * Each change of the history runs update(), which builds all rows anew through rowOf(). openBill()
 * finds the payment again by the row's id, and open() looks for the bill in the device's database
 * before it emits billWanted().
 */
#include "pages/payments/online_payments_controller.h"
#include "core/db/session_database.h"
#include "core/widgets/qml_type.h"
#include "features/billing/pay_links.h"
#include "features/data/live_records.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "pages/dialogs/dialogs.h"
#include "pages/widgets/tint.h"

TILLORA_QML_TYPE("Tillora.Pages", OnlinePaymentsController)

OnlinePaymentsController::OnlinePaymentsController(QObject *parent) : RestaurantPage(parent)
{
    connect(&m_history, &PagedHistory::changed, this, &OnlinePaymentsController::update);
}

void OnlinePaymentsController::start()
{
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
}

Task<QList<OnlinePay>> OnlinePaymentsController::History::fetch(std::optional<OnlinePay> last)
{
    return loadOnlinePays(m_page->providers(), m_page->m_restaurantId, last);
}

// The optional parts are left out when unknown, so the detail can be as short as the gateway's
// name and the source.
OnlinePayRow OnlinePaymentsController::rowOf(const OnlinePay &payment) const
{
    QStringList detail{gatewayName(payment.provider)};
    if (!payment.live)
        detail << QStringLiteral("Test");
    if (payment.method)
        detail << *payment.method;
    detail << payment.sourceLabel();
    if (const MoneyAccount *account = m_accounts->find(payment.accountId))
        detail << account->name;
    if (payment.gatewayId)
        detail << *payment.gatewayId;
    QStringList notes{billDateTime(payment.paidAt.value_or(payment.at) / 1000)};
    // Here the note is the reason within the sentence, so it is not added a second time. Both
    // texts go in with one arg() call, which leaves a "%2" inside the note alone.
    if (payment.state == OnlinePayState::Extra)
        notes << QStringLiteral("Paid, but %1. Refund it from your %2 dashboard.").arg(payment.note.value_or("the bill could not take it"), gatewayName(payment.provider));
    else if (payment.note)
        notes << *payment.note;
    // Only a refund strictly between nothing and the whole counts as a part. With an amount of
    // 2000 and a refund of 500 both are shown, and with a refund of 2000 just the amount.
    const bool isPart = payment.refund > 0 && payment.refund < payment.amount;
    // Indexed by the value of the state, so the order has to be that of OnlinePayState, and a
    // state added there needs a tone here.
    constexpr std::array tones{Tint::Success, Tint::Warning, Tint::Danger, Tint::Neutral, Tint::Neutral};
    return {.id = payment.id, .billId = payment.billId.value_or(QString()), .title = payment.billNumber ? "Bill " + *payment.billNumber : QStringLiteral("Bill"),
            .amount = isPart ? money(payment.refund) + " of " + money(payment.amount) : money(payment.amount), .state = onlinePayStateLabel(payment.state), .note = notes.join('\n'), .detail = detail.join(QStringLiteral(" · ")),
            .tone = tones[size_t(payment.state)]};
}

void OnlinePaymentsController::update()
{
    std::vector<OnlinePayRow> rows;
    for (const OnlinePay &payment : m_history.entries())
        rows.push_back(rowOf(payment));
    // The rows are replaced before the base class goes on, so that isEmpty() already answers for
    // the new ones.
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

// An unknown id or a payment without a bill does nothing, which is what lets open() dereference
// billId.
void OnlinePaymentsController::openBill(const QString &payId)
{
    for (const OnlinePay &payment : m_history.entries())
        if (payment.id == payId && payment.billId)
            return launch(open(this, payment));
}

Task<> OnlinePaymentsController::open(QPointer<OnlinePaymentsController> self, OnlinePay payment)
{
    const auto database = self->providers().get<SessionDatabase>();
    // Holds copies of both ids rather than the page, which may be gone before the transaction
    // runs.
    const auto isHere = [restaurantId = self->m_restaurantId, billId = *payment.billId](Tx &tx) { return storedBill(tx, restaurantId, billId).has_value(); };
    const bool found = co_await database->transaction(isHere);
    if (!self)
        co_return;
    if (found)
        emit self->billWanted(*payment.billId);
    else
        showToast(self, "Bill " + payment.billNumber.value_or(QString()) + " is not on this device. Open its day in Bills to load it.");
}

#include "moc_online_payments_controller.cpp"
