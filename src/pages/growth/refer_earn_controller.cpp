/*
 * Shows an owner's referral wallet and turns it into texts and rows for the page. The getters
 * build on now(), and a new wallet comes in through show(), whether from read(), from an added
 * code or from a withdrawal. Replies can arrive out of order, so m_turn numbers them and read()
 * drops a wallet that has been overtaken. The coroutines are static and hold the page by QPointer,
 * because it may close while they wait.
 */
#include "pages/growth/refer_earn_controller.h"
#include "core/clock.h"
#include "core/env.h"
#include "core/errors/errors.h"
#include "core/initials.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/growth/referral_code.h"
#include "features/growth/referral_repository.h"
#include "pages/dialogs/clipboard.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/dialogs/dialogs.h"
#include "pages/widgets/tint.h"

TILLORA_QML_TYPE("Tillora.Pages", ReferEarnController)

namespace {

QString percent(double number) { return numberText(number) + '%'; }

// Makes a missing text and one of blanks alike, so callers need only one isEmpty() check.
QString trimmed(const std::optional<QString> &text) { return text.value_or(QString()).trimmed(); }

QString titleOf(const WalletEntry &entry)
{
    const QString name = trimmed(entry.name);
    switch (entry.kind) {
    case WalletEntryKind::Earn: return name.isEmpty() ? QStringLiteral("Referral earning") : "From " + name;
    case WalletEntryKind::Payout: return QStringLiteral("Withdrawal");
    case WalletEntryKind::Refund: return name.isEmpty() ? QStringLiteral("Payment refunded") : name + " was refunded";
    case WalletEntryKind::Reverse: return QStringLiteral("Withdrawal returned");
    case WalletEntryKind::Other: break;
    }
    // Reached only by kind Other, whose note serves as its title.
    const QString note = trimmed(entry.note);
    return note.isEmpty() ? QStringLiteral("Adjustment") : note;
}

QString iconOf(WalletEntryKind kind)
{
    switch (kind) {
    case WalletEntryKind::Earn: return QStringLiteral("gift");
    case WalletEntryKind::Payout: return QStringLiteral("moneyOut");
    case WalletEntryKind::Refund:
    case WalletEntryKind::Reverse: return QStringLiteral("undo");
    case WalletEntryKind::Other: break;
    }
    return QStringLiteral("adjust");
}

// A paid payout without a reference is just "Paid"; a status other than paid or rejected counts as
// waiting.
QString stateOf(const Payout &payout)
{
    if (payout.status == u"paid")
        return trimmed(payout.utr).isEmpty() ? QStringLiteral("Paid") : "Paid · Ref " + trimmed(payout.utr);
    return payout.status == u"rejected" ? QStringLiteral("Not paid") : QStringLiteral("Waiting");
}

}

const Wallet &ReferEarnController::now() const
{
    // Stands in until the first wallet is read, so the getters need no check of their own.
    // isKnown() tells the two apart.
    static const Wallet none;
    return m_wallet ? *m_wallet : none;
}

QDate ReferEarnController::today() const
{
    return providers().get<Clock>()->now().date();
}

void ReferEarnController::show(Wallet wallet)
{
    m_wallet = std::move(wallet);
    // Makes a read that is still waiting out of date. If it began as turn 4 and a withdrawal is
    // shown meanwhile, the turn is 5 and the older wallet is dropped.
    ++m_turn;
    m_error.clear();
    emit changed();
}

void ReferEarnController::retry()
{
    // Cleared before loading, so the old error is gone while the new attempt runs.
    m_error.clear();
    emit changed();
    load();
}

Task<> ReferEarnController::read(QPointer<ReferEarnController> self, bool isAsked)
{
    // Fetched before the first wait, since self may be null after it.
    const auto referrals = self->providers().get<ReferralRepository>();
    const int turn = ++self->m_turn;
    QString error;
    try {
        Wallet wallet = co_await referrals->wallet();
        // Compares with the turn taken above: a newer read or a shown wallet has raised m_turn,
        // and this reply would put back older figures.
        if (self && self->m_turn == turn)
            self->show(std::move(wallet));
        co_return;
    } catch (...) {
        error = messageOf(std::current_exception());
    }
    // A read nobody asked for leaves the wallet and the error text as they were when it fails.
    if (!self || !isAsked)
        co_return;
    self->m_error = error;
    emit self->changed();
    if (self->m_wallet)                      // it stays in sight
        showToast(self, error, ToastKind::Error);
}

QString ReferEarnController::promise() const
{
    return "Earn " + percent(now().rules.first) + " when a restaurant you refer pays";
}

QStringList ReferEarnController::rules() const
{
    const WalletRules &rules = now().rules;
    return {percent(rules.first) + " of their first payment, before GST", percent(rules.renewal) + " of every renewal after",
            QStringLiteral("Withdraw from %1 to UPI after a %2-day hold").arg(walletMoney(rules.minPayout)).arg(rules.holdDays)};
}

QString ReferEarnController::whenWithdraw() const
{
    // Also empty while a withdrawal is open, because underWay() has the explanation then.
    return canWithdraw() || now().openPayout ? QString() : "You can withdraw once you have " + walletMoney(now().rules.minPayout) + " available.";
}

QString ReferEarnController::underWay() const
{
    const auto &payout = now().openPayout;
    // Passing the three texts in one arg() call fills them in a single pass, so a percent sign
    // within one is not taken for a placeholder.
    return payout ? QStringLiteral("Withdrawal of %1 to %2 asked on %3. We will pay it after a quick check.")
                        .arg(walletMoney(payout->net), payout->upi, walletDate(payout->createdAt, today())) : QString();
}

QString ReferEarnController::referredBy() const
{
    const auto &referrer = now().referredBy;
    // The referrer is named only once a code can no longer be added.
    if (!referrer || canAddCode())
        return {};
    const QString name = trimmed(referrer->name);
    return "Referred by " + (name.isEmpty() ? referrer->code : name);
}

QVariantList ReferEarnController::referrals() const
{
    // The order must match the values of the referral's status, which is used as an index below
    // and has to stay within 0 to 2.
    constexpr std::array states{std::pair("Joined", Tint::Neutral), std::pair("Paid", Tint::Success), std::pair("Blocked", Tint::Danger)};
    QVariantList rows;
    for (const Referral &referral : now().referrals) {
        const QString name = trimmed(referral.name).isEmpty() ? QStringLiteral("Tillora owner") : trimmed(referral.name);
        const auto [state, tone] = states[size_t(referral.status)];
        // The initial comes from the first word only: "Asha Rao" passes "Asha" on.
        rows << QVariantMap{{"name", name}, {"initial", initialsOf(name.section(' ', 0, 0))}, {"state", state}, {"tone", tone}, {"joined", "Joined " + walletDate(referral.at, today())},
                            {"earned", walletMoney(referral.earned)}, {"earns", referral.earned > 0}};
    }
    return rows;
}

QVariantList ReferEarnController::history() const
{
    // Links history entries to payouts by id: payout "7" is found by the entry "payout:7". The
    // pointers lead into the wallet, so the table must not outlive this call.
    QHash<QString, const Payout *> payouts;
    for (const Payout &payout : now().payouts)
        payouts.insert("payout:" + payout.id, &payout);
    // Read once, so that all rows are judged on hold or not at the same moment.
    const qint64 time = providers().get<Clock>()->milliseconds();
    QVariantList rows;
    // value() gives null for an entry that has no payout, and rowOf() then leaves out the payout
    // details.
    for (const WalletEntry &entry : now().history)
        rows << rowOf(entry, payouts.value(entry.id), time);
    return rows;
}

QVariantMap ReferEarnController::rowOf(const WalletEntry &entry, const Payout *payout, qint64 time) const
{
    // Only earnings can be on hold. The minute signal followed in start() has this worked out
    // again as time passes.
    const bool isHeld = entry.kind == WalletEntryKind::Earn && entry.onHold(time);
    QStringList detail{walletDate(entry.at, today())};
    if (isHeld)
        detail << "On hold until " + walletDate(entry.availableAt, today());
    // The parts join into one line, such as date · Paid · Ref 123 · TDS amount, with the TDS left
    // out when it is zero.
    if (payout) {
        detail << stateOf(*payout);
        if (payout->tds > 0)
            detail << "TDS " + walletMoney(payout->tds);
    } else if (entry.kind == WalletEntryKind::Reverse && !trimmed(entry.note).isEmpty()) {
        // titleOf() ignores the note of a returned withdrawal, so it is told here.
        detail << trimmed(entry.note);
    }
    return {{"title", titleOf(entry)}, {"detail", detail.join(QStringLiteral(" · "))}, {"amount", walletMoney(entry.amount, true)}, {"sign", entry.amount < 0 ? 0 : -1},
            {"icon", iconOf(entry.kind)}, {"reversed", false}, {"held", isHeld}};
}

void ReferEarnController::copy()
{
    copyText(this, QStringLiteral("Code"), code());
}

void ReferEarnController::share()
{
    copyText(this, QStringLiteral("Invitation"), referralShareText(code(), providers().get<Env>()->site));
}

Task<> ReferEarnController::askForCode(QPointer<ReferEarnController> self)
{
    const QVariant answer = co_await askForRecord(self, "ReferralCodeSheet", {});
    if (!self)
        co_return;
    if (!answer.isValid())
        co_return co_await read(self, false);            // the server may have taken it all the same, and only its reply was lost
    const auto added = answer.value<ReferralRepository::AddedCode>();
    const QString name = trimmed(added.referrerName);
    // The answer brings the wallet along, so no further read is needed.
    self->show(added.wallet);
    showToast(self, added.agent ? "Agent ID added" + (name.isEmpty() ? name : ": " + name)
                                : "Referral code added" + (name.isEmpty() ? name : ": " + name + " referred you"), ToastKind::Success);
}

Task<> ReferEarnController::askWhereTo(QPointer<ReferEarnController> self)
{
    // The sheet gets the wallet as it is now, and a read that ends while it is open doesn't change
    // what it was given.
    const QVariant answer = co_await askForRecord(self, "WithdrawSheet", {{"wallet", QVariant::fromValue(self->now())}});
    if (!self)
        co_return;
    // As with the code, a sheet closed without an answer doesn't prove that nothing was asked for,
    // so the wallet is read again quietly.
    if (!answer.isValid())
        co_return co_await read(self, false);
    const auto asked = answer.value<ReferralRepository::Withdrawal>();
    self->show(asked.wallet);
    showToast(self, QStringLiteral("We'll pay %1 to %2 after a quick check").arg(walletMoney(asked.payout.net), asked.payout.upi), ToastKind::Success);
}

#include "moc_refer_earn_controller.cpp"
