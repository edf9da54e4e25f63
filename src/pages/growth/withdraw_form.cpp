/*
 * Asks where a withdrawal should be paid and, when tax may be due, for the PAN. start() fills the
 * draft from the wallet it was given and decides whether the PAN is asked for; check() and store()
 * follow that decision. A refusal can still turn the question on, and the form then stays open for
 * another try.
 */
#include "pages/growth/withdraw_form.h"
#include "core/errors/errors.h"
#include "core/widgets/qml_type.h"
#include "features/growth/referral_repository.h"
#include <QRegularExpression>

TILLORA_QML_TYPE("Tillora.Pages", WithdrawForm)

void WithdrawForm::start()
{
    m_wallet = m_given.value<Wallet>();
    // Counts what was paid this year plus this withdrawal. With a threshold of 20000, 15000 paid
    // and 6000 available make 21000 and the PAN is asked for; exactly 20000 doesn't ask.
    m_asksPan = m_wallet.fyPaid + m_wallet.available > m_wallet.rules.tdsThreshold;
    open({.upi = m_wallet.upi.value_or(QString()), .pan = m_wallet.pan.value_or(QString()), .panName = {}});
}

QString WithdrawForm::whyPan() const
{
    return "Your referral earnings this year pass " + walletMoney(m_wallet.rules.tdsThreshold)
         + ", so 2% TDS (section 194H) is kept back from this withdrawal. Enter your PAN so it counts towards your tax.";
}

bool WithdrawForm::maySave()
{
    m_problem.clear();
    return true;
}

RecordForm::Errors WithdrawForm::check() const
{
    // The whole text has to match, apart from blanks around it, so "me@bank now" is refused.
    const auto isLike = [](const QString &text, QStringView form) { return QRegularExpression(QRegularExpression::anchoredPattern(form)).match(text.trimmed()).hasMatch(); };
    Errors errors;
    if (!isLike(m_draft.upi, u"[a-zA-Z0-9._-]{2,256}@[a-zA-Z][a-zA-Z0-9.-]{1,63}"))
        errors.emplaceBack("upi", "Enter a UPI ID like " + sampleUpi());
    if (m_asksPan && !isLike(m_draft.pan, u"[A-Z]{5}[0-9]{4}[A-Z]"))
        errors.emplaceBack("pan", "Enter a PAN like ABCDE1234F");
    // The name is wanted only along with the PAN, and not when hasPan() is true.
    if (m_asksPan && !hasPan() && m_draft.panName.trimmed().isEmpty())
        errors.emplaceBack("panName", "Enter the name on your PAN card");
    return errors;
}

Task<QVariant> WithdrawForm::store(WithdrawDraft draft)
{
    const QPointer<WithdrawForm> self(this);
    const auto referrals = providers().get<ReferralRepository>();
    // start() may have filled in a PAN from the wallet; it is left out of the request while the
    // form doesn't ask for it. The flag is copied, so it can be used without the form.
    const auto unlessHidden = [asked = m_asksPan](const QString &text) { return asked ? std::optional(text) : std::nullopt; };
    QString problem;
    bool needsPan = false;
    try {
        co_return QVariant::fromValue(co_await referrals->requestPayout(draft.upi, unlessHidden(draft.pan), unlessHidden(draft.panName)));
    } catch (const ApiException &refusal) {
        problem = refusal.message;
        // The refusal can demand a PAN even where the sum in start() stayed below the threshold.
        needsPan = refusal.code == u"pan-needed";
    } catch (...) {
        problem = messageOf(std::current_exception());
    }
    if (self) {
        self->m_problem = problem;
        // Only ever turns the question on: a later refusal for another reason doesn't hide the PAN
        // fields again.
        self->m_asksPan |= needsPan;
    }
    co_return {};
}

#include "moc_withdraw_form.cpp"
