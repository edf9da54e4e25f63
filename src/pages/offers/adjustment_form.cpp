/*
 * Loads a stored charge or discount into the draft, reacts to edits and turns the draft back into
 * a rule.
 */
#include "pages/offers/adjustment_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Pages", AdjustmentForm)

Adjustment AdjustmentDraft::rule() const
{
    // The copy keeps only the Adjustment part; its value is then read anew from the typed text.
    Adjustment preset = *this;
    preset.value = ruleNumber(typedValue);
    return withoutHidden(std::move(preset));
}

void AdjustmentForm::update()
{
    const OfferBook book = restaurant() ? OfferBook::fromSettings(restaurant()->settings) : OfferBook();
    const auto &presets = m_isCharge ? book.charges : book.discounts;
    // An id that is not in the book, as for a new rule, leaves the draft as it is.
    if (const auto stored = std::ranges::find(presets, m_ruleId, &Adjustment::id); stored != presets.end())
        open({*stored, numberText(stored->value)});
    RuleForm::update();
}

bool AdjustmentForm::write(const QString &field, const QVariant &value)
{
    if (field == u"amount")
        complain("value");
    const bool isWritten = FormOf::write(field, value);
    // Tested after the base has written the field, so m_draft.automatic is already the new value.
    // Order types chosen before are kept.
    if (field == u"automatic" && m_draft.automatic && m_draft.orderTypes.empty())
        m_draft.orderTypes = everyOrderType;
    return isWritten;
}

Confirmation AdjustmentForm::removal() const
{
    return {.title = "Delete this " + noun().toLower() + '?', .message = '"' + m_opened.name + "\" will no longer be offered on bills.", .confirmLabel = "Delete", .danger = true};
}

#include "moc_adjustment_form.cpp"
