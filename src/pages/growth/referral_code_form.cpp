/*
 * Takes a friend's code or an agent ID and has the repository apply it. check() and store() both
 * read the typed text through codeIn(), so what passes the check is also what is sent. A refusal
 * ends in m_problem and an invalid result, which keeps the form open.
 */
#include "pages/growth/referral_code_form.h"
#include "core/errors/errors.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sync_controller.h"
#include "features/growth/referral_code.h"
#include "features/growth/referral_repository.h"

TILLORA_QML_TYPE("Tillora.Pages", ReferralCodeForm)

static std::optional<QString> codeIn(const QString &typed)
{
    // The agent form is tried first; other text goes on to normalizeRefCode().
    const auto agent = agentCodeOf(typed);
    return agent ? agent : normalizeRefCode(typed);
}

bool ReferralCodeForm::maySave()
{
    // save() emits changed() after this, so the old refusal disappears without a signal here.
    m_problem.clear();
    return true;
}

RecordForm::Errors ReferralCodeForm::check() const
{
    if (codeIn(m_draft.code))
        return {};
    return {{"code", "That code is not right. A friend's code has 10 letters and numbers; an agent ID has 6 digits."}};
}

Task<QVariant> ReferralCodeForm::store(ReferralCodeDraft draft)
{
    const QPointer<ReferralCodeForm> self(this);
    const auto referrals = providers().get<ReferralRepository>();
    // Fetched before the wait, because the form may be gone when the reply comes.
    const auto sync = providers().get<SyncController>();
    QString problem;
    try {
        // The code can be taken without a test because save() goes on to storing only when check()
        // found one.
        const auto added = co_await referrals->applyCode(*codeIn(draft.code));
        if (added.agent)                     // the restaurant has a sales partner now
            ::launch("Reading the account again", sync->syncNow());
        co_return QVariant::fromValue(added);
    } catch (...) {
        problem = messageOf(std::current_exception());
    }
    if (self)
        self->m_problem = problem;
    co_return {};
}

#include "moc_referral_code_form.cpp"
