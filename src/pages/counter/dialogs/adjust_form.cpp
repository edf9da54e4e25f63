/*
 * Asks for one discount or charge and answers with a BillAdjust, either a preset picked by its
 * position or a typed one that adjustFrom() has accepted. Each answer leaves through answered() in
 * a QVariant of just the type that askForm() is called with.
 */
#include "pages/counter/dialogs/adjust_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "pages/counter/dialogs/counter_dialogs.h"

Task<std::optional<BillAdjust>> askAdjust(const QObject *page, Restaurant restaurant, AdjustSource source)
{
    co_return co_await askForm<BillAdjust>(page, "AdjustDialog", new AdjustForm(restaurant, source));
}

AdjustForm::AdjustForm(const Restaurant &restaurant, AdjustSource source)
    : m_source(source), m_symbol(currencySymbol(restaurant.currencyCode())), m_presets(adjustPresets(restaurant, source))
{
}

QStringList AdjustForm::presets() const
{
    // Keeps the order of m_presets, because take() uses the position of a text as the index there.
    QStringList texts;
    for (const BillAdjust &preset : m_presets)
        texts << adjustPresetText(preset, m_symbol);
    return texts;
}

void AdjustForm::take(int preset)
{
    emit answered(QVariant::fromValue(m_presets[preset]));
}

QString AdjustForm::add(const QString &label, bool percent, const QString &value)
{
    const TypedAdjust typed = adjustFrom(m_source, label, percent, value);
    // A value that gives no adjust answers nothing; the caller gets the error text and can try
    // again.
    if (typed.adjust)
        emit answered(QVariant::fromValue(*typed.adjust));
    return typed.error;
}

TILLORA_QML_TYPE("Tillora.Pages", AdjustForm)
#include "moc_adjust_form.cpp"
