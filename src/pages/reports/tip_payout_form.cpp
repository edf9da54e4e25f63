/*
 * Pays tips to one member of staff and records the payment as an expense. The people and what they
 * are owed come from the TipsController, which must be set before the form can list anybody.
 * Choosing a person fills in the amount and remembers the debt in m_owed. Before store() writes,
 * isStillOwed() waits for payouts made elsewhere and compares the debt with m_owed, so that the
 * same tips aren't paid twice unnoticed.
 */
#include "pages/reports/tip_payout_form.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/day/shifts.h"
#include "features/money/expenses.h"
#include "features/orders/orders_repository.h"
#include "pages/widgets/account_choices.h"

void TipPayoutForm::start()
{
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    TipPayoutDraft draft;
    draft.staffId = m_staffId;
    // Also sets m_owed, which the later comparison needs even if the amount is never changed.
    draft.amount = fillIn(m_staffId);
    open(draft);
}

QString TipPayoutForm::dates() const
{
    return m_tips ? rangeDatesText(m_tips->days()) : QString();
}

QList<TipPayoutForm::Person> TipPayoutForm::people() const
{
    QList<Person> all;
    if (!m_tips)                             // the sheet is still being made
        return all;
    for (const TipBalance &balance : m_tips->balances())
        all.append({balance.id, balance.name, balance.due()});
    // Staff without a balance can be paid as well, with 0 owed. Whoever already has a balance is
    // skipped, so nobody is listed twice.
    for (const TeamMember &member : m_tips->team())
        if (std::ranges::find(all, member.id, &Person::id) == all.end())
            all.append({member.id, member.name});
    for (Person &person : all)
        if (person.name.isEmpty())
            person.name = QStringLiteral("Staff");
    return all;
}

TipPayoutForm::Person TipPayoutForm::personWith(const QString &id) const
{
    for (const Person &person : people())
        if (person.id == id)
            return person;
    // Nobody with this id: the empty name and the 0 owed let callers go on without a special case.
    return {};
}

QString TipPayoutForm::fillIn(const QString &id)
{
    // Kept as it is, even when it is zero or negative, while the text stays empty then.
    m_owed = personWith(id).owed;
    return m_owed > 0 ? paiseText(m_owed) : QString();
}

QVariantList TipPayoutForm::staff() const
{
    QVariantList all;
    for (const Person &person : people())
        all << QVariantMap{{"value", person.id}, {"text", person.name}, {"trailing", person.owed > 0 ? "owed " + money(person.owed) : QString()}};
    return all;
}

QVariantList TipPayoutForm::accounts() const
{
    return accountChoices(expenseAccounts(*m_accounts), m_draft.accountId);
}

QVariantList TipPayoutForm::spans() const
{
    // The values are those of forDates: true counts the payout against the report's dates, false
    // stores it without any.
    return {QVariantMap{{"value", true}, {"text", dates()}}, QVariantMap{{"value", false}, {"text", "On account"}}};
}

QString TipPayoutForm::owed() const
{
    const Person person = personWith(m_draft.staffId);
    return person.owed > 0 ? "Owed " + money(person.owed) + " for " + dates() : QString();
}

QString TipPayoutForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()) : QString();
}

QString TipPayoutForm::payLabel() const
{
    const auto paise = parsePaise(m_draft.amount);
    // An amount that can't be read counts as 0, so paise is dereferenced only when it holds at
    // least 1.
    return m_draft.staffId.isEmpty() || paise.value_or(0) < 1 ? QStringLiteral("Pay out") : "Pay " + money(*paise) + " to " + personWith(m_draft.staffId).name;
}

// Whoever is chosen gets what they are owed, unless another amount is typed then.
bool TipPayoutForm::write(const QString &field, const QVariant &value)
{
    // The draft must hold the new staffId first, because the amount is filled in from it. An
    // amount typed earlier is replaced, one typed afterwards stays.
    const bool isKnown = FormOf::write(field, value);
    if (field == u"staffId")
        m_draft.amount = fillIn(m_draft.staffId);
    return isKnown;
}

bool TipPayoutForm::maySave()
{
    if (!may("expenses", "pay out tips"))
        return false;
    if (m_draft.staffId.isEmpty())
        showToast(this, QStringLiteral("Choose who you are paying."), ToastKind::Error);
    return !m_draft.staffId.isEmpty() && m_tips->canPay();
}

RecordForm::Errors TipPayoutForm::check() const
{
    // store() dereferences the same parsed amount without a test, so this has to pass before it
    // runs.
    return parsePaise(m_draft.amount).value_or(0) < 1 ? Errors{{"amount", "Enter an amount above 0"}} : Errors();
}

// Somebody else may have paid them meanwhile. Who hears that and pays again means it.
Task<bool> TipPayoutForm::isStillOwed(QPointer<TipPayoutForm> form, QString staffId)
{
    co_await TipsController::hearPayouts(form->m_tips);
    // The form was closed while waiting, but the payment had been confirmed, so it goes ahead.
    // After this wait store() uses nothing but its own locals.
    if (!form)
        co_return true;
    const Person person = form->personWith(staffId);
    const bool isKnown = form->m_tips->canPay();
    // If 50000 paise were owed and 20000 have been paid elsewhere, 30000 is less than m_owed and
    // the payment stops. m_owed becomes 30000, so the next attempt passes, whatever amount is
    // typed.
    if (isKnown && person.owed >= form->m_owed)
        co_return true;
    if (isKnown)
        form->m_owed = person.owed;
    // Somebody who has been paid more than they earned has a negative balance, which is shown as
    // 0.
    showToast(form, isKnown ? person.name + " is owed " + form->money(std::max(person.owed, 0LL)) + " now." : "Other payouts are still loading. Try again in a moment.",
              ToastKind::Warning);
    co_return false;
}

Task<QVariant> TipPayoutForm::store(TipPayoutDraft draft)
{
    // Everything the payment needs is read before the first wait, since the form may not exist
    // after it.
    const auto data = providers().get<RestaurantDataRepository>();
    const QDateTime now = providers().get<Clock>()->now();
    const Person person = personWith(m_draft.staffId);
    const qint64 paise = *parsePaise(draft.amount);
    const DayRange days = m_tips->days();
    // The expense belongs to the business day on which the money is handed over. The dates whose
    // tips it settles are kept apart in tipDays, and a blank note is replaced by one with the
    // person's name.
    const Expense payout{.category = QStringLiteral("tips"),
                         .amount = paise,
                         .accountId = draft.accountId,
                         .paidAt = now.toMSecsSinceEpoch(),
                         .day = businessDay(now, restaurant()->dayStartMinutes()),
                         .note = draft.note.trimmed().isEmpty() ? QStringLiteral("Tips · ") + person.name : draft.note,
                         .addedBy = providers().get<SessionController>()->actor().name,
                         .tipStaff = Actor{person.id, person.name},
                         .tipDays = draft.forDates ? std::optional(std::pair(days.from, days.to)) : std::nullopt};
    const QString paid = "Paid " + money(paise) + " to " + person.name;
    const auto orders = providers().get<OrdersRepository>();
    const QString restaurantId = m_restaurantId;
    if (!co_await isStillOwed(this, person.id))
        co_return QVariant();
    co_await data->change(restaurantId, payOutTips, payout);
    orders->syncSoon(restaurantId);          // the shift
    co_return paid;
}

void TipPayoutForm::stored(const QVariant &result)
{
    showToast(this, result.toString(), ToastKind::Success);
    emit finished(true);
}

TILLORA_QML_TYPE("Tillora.Pages", TipPayoutForm)
#include "moc_tip_payout_form.cpp"
