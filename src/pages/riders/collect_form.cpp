/*
 * Fills a DoorCollection while the rider picks a mode and types a sum, then answers with the
 * payment made from it. The constructor works out the amount due, the accounts on offer and the
 * mode to begin with. After that the setters write into m_chosen and emit changed, and the texts
 * for the rest, the link and the help are derived from it on reading.
 */
#include "pages/riders/collect_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/account/restaurant_profile.h"
#include "features/billing/upi.h"
#include "pages/riders/rider_card.h"
#include "pages/widgets/account_choices.h"
#include "pages/widgets/choices.h"

static QString firstOf(const QList<MoneyAccount> &accounts)
{
    return accounts.isEmpty() ? QString() : accounts.front().id;
}

// The parameter is moved into m_delivery, so the amount due is read from the member. The form
// opens in UPI mode only when there is no cash account and some account can be scanned; otherwise
// it opens in cash.
CollectForm::CollectForm(const Restaurant &restaurant, Delivery delivery, const ById<MoneyAccount> &accounts, const QString &cashAccount)
    : m_restaurant(restaurant.name), m_symbol(currencySymbol(restaurant.currencyCode())), m_delivery(std::move(delivery)),
      m_scanned(accountsToScan(accounts, RestaurantProfile::of(restaurant).upiAccount)),
      m_others(DeliverySettings::of(restaurant).other ? otherAccounts(accounts) : QList<MoneyAccount>()),
      m_chosen{.due = stillToCome(m_delivery),
               .mode = cashAccount.isEmpty() && !m_scanned.isEmpty() ? CollectMode::Upi : CollectMode::Cash,
               .cashAccount = cashAccount, .upiAccount = firstOf(m_scanned), .otherAccount = firstOf(m_others)},
      m_received(paiseText(m_chosen.due))
{
    // Keeps the parsed sum equal to the text in m_received before anything is typed.
    m_chosen.received = m_chosen.due;
}

QString CollectForm::money(qint64 paise) const
{
    return formatPaise(paise, m_symbol);
}

QString CollectForm::detail() const
{
    // Missing parts are left empty and then removed, so no stray separator shows: without a name
    // or prepayment only the label remains.
    QStringList parts{labelOf(m_delivery), m_delivery.customerName.value_or(QString()), m_delivery.prepaid > 0 ? money(m_delivery.prepaid) + " prepaid" : QString()};
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

QVariantList CollectForm::modes() const
{
    QList<CollectMode> modes{CollectMode::Cash, CollectMode::Upi, CollectMode::Split};
    if (!m_others.isEmpty())
        modes << CollectMode::Other;
    return choices(modes, &collectModeLabel);
}

void CollectForm::setMode(int mode)
{
    m_chosen.mode = CollectMode(mode);
    emit changed();
}

void CollectForm::setTyped(const QString &text)
{
    // One input serves two values. In split mode it is the cash part, in the others the whole sum
    // received, and each keeps its own text beside the parsed amount. Going back to a mode
    // therefore shows what was typed there.
    const bool isPart = m_chosen.mode == CollectMode::Split;
    (isPart ? m_cashPart : m_received) = text;
    (isPart ? m_chosen.cashPart : m_chosen.received) = parsePaise(text);
    emit changed();
}

void CollectForm::set(QString &value, const QString &next)
{
    value = next;
    emit changed();
}

QString CollectForm::restLabel() const
{
    return m_chosen.mode == CollectMode::Split ? QStringLiteral("By UPI") : QStringLiteral("Give back");
}

QVariantList CollectForm::scanned() const
{
    return accountChoices(m_scanned, {});
}

QVariantList CollectForm::others() const
{
    return accountChoices(m_others, {});
}

QString CollectForm::upiId() const
{
    // Empty when the chosen id is not on the list or its account has no handle; upiLink() and
    // upiHelp() both give nothing then.
    const auto chosen = std::ranges::find(m_scanned, m_chosen.upiAccount, &MoneyAccount::id);
    return chosen == m_scanned.end() ? QString() : chosen->handle.value_or(QString());
}

QString CollectForm::upiLink() const
{
    // The leading colons reach the free function; without them the name would find this method.
    return upiId().isEmpty() || m_chosen.upiPart() < 1 ? QString() : ::upiLink(upiId(), m_restaurant.left(40), m_chosen.upiPart(), m_delivery.billNo.value_or(QString()));
}

QString CollectForm::upiHelp() const
{
    if (upiId().isEmpty())
        return {};
    return m_chosen.upiPart() < 1 ? QStringLiteral("Enter the cash part first.")
                                  : "Ask the customer to scan and pay " + money(m_chosen.upiPart()) + " to " + upiId() + ". Tap " + action() + " once their app shows it went through.";
}

QString CollectForm::action() const
{
    static const char *const actions[] = {"Cash received", "Paid", "Cash and UPI received", "Paid"};
    // The mode's number is the index, so the texts must stand in the order of the CollectMode
    // values, and a new mode needs its text here.
    return actions[mode()];
}

void CollectForm::save()
{
    // With a problem present nothing is emitted, and the form stays unanswered.
    if (problem().isEmpty())
        emit answered(QVariant::fromValue(m_chosen.payment()));
}

TILLORA_QML_TYPE("Tillora.Pages", CollectForm)
#include "moc_collect_form.cpp"
