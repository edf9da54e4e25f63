/*
 * Loads, checks, saves and deletes one rule in the restaurant's settings. The derived form
 * supplies kind(), problems() and ruleJson(); update() remembers in m_was the rule that editing
 * began from, and storeRule() compares against it.
 */
#include "pages/offers/rule_form.h"
#include "core/money/money.h"
#include "features/setup/restaurant_form.h"
#include "pages/widgets/choices.h"

void RuleForm::start()
{
    followRestaurant();
    update();
}

void RuleForm::update()
{
    // Left alone while something is unsaved: changedRule() needs the rule that the typing started
    // from, not one stored since. A new rule has an empty object here.
    if (restaurant() && !isUnsaved())
        m_was = storedRule(restaurant()->settings, kind(), m_ruleId).value_or(JsonObject());
    RecordForm::update();
}

QString RuleForm::symbol() const
{
    return currencySymbol(restaurant() ? restaurant()->currencyCode() : QStringLiteral("INR")).trimmed();
}

QVariantList RuleForm::amounts() const
{
    return choices({Amount::Percent, Amount::Fixed}, [this](Amount amount) {
        return amount == Amount::Percent ? QStringLiteral("Percentage") : kind() == RuleKind::Discount ? QStringLiteral("Flat amount") : QStringLiteral("Fixed amount");
    });
}

QVariantList RuleForm::orderTypes() const
{
    return choices(allOrderTypes, &orderTypeLabel);
}

bool RuleForm::maySave()
{
    if (!may("offers", "change offers and charges"))
        return false;
    const RuleProblems wrong = problems();
    // Problems of the name and value are left to check(), which puts them at their fields; the
    // rest has no field error and is told in a toast.
    if (wrong.rest.isEmpty())
        return true;
    showToast(this, wrong.rest, ToastKind::Error);
    emit complained(wrong.field);
    return false;
}

bool RuleForm::mayRemove()
{
    return may("offers", "change offers and charges");
}

RuleForm::Errors RuleForm::check() const
{
    const RuleProblems wrong = problems();
    Errors errors;
    if (!wrong.name.isEmpty())
        errors << std::pair("name", wrong.name);
    if (!wrong.value.isEmpty())
        errors << std::pair("value", wrong.value);
    return errors;
}

Task<QVariant> RuleForm::storeRule()
{
    const QString id = m_ruleId.isEmpty() ? newRuleId() : m_ruleId;
    const auto stored = restaurant() ? storedRule(restaurant()->settings, kind(), id) : std::nullopt;
    // With nothing stored under the id, as for a new rule, the whole rule is written.
    co_await saveRestaurantSettings(providers(), m_restaurantId, rulePatch(kind(), id, stored ? changedRule(*stored, m_was, ruleJson()) : ruleJson()));
    co_return id;
}

void RuleForm::stored(const QVariant &result)
{
    // storeRule() leaves m_ruleId alone, so it is still empty here after a new rule.
    showToast(this, ruleNoun(kind()) + (m_ruleId.isEmpty() ? " created" : " saved"), ToastKind::Success);
    RecordForm::stored(result);
}

Task<> RuleForm::erase()
{
    // The form may be gone once the settings are saved, so only self is used after the wait.
    const QPointer<RuleForm> self = this;
    co_await saveRestaurantSettings(providers(), m_restaurantId, rulePatch(kind(), m_ruleId, std::nullopt));
    if (self)
        showToast(self, ruleNoun(self->kind()) + " deleted", ToastKind::Success);
}

#include "moc_rule_form.cpp"
