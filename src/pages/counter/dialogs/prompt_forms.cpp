/*
 * Sets up the dialogs that ask for one number or one short text, and decides when what was typed
 * counts as an answer. A NumberForm is given its parser, so amounts and quantities share one form;
 * with a unit that can be weighed it also follows the scale and offers the reading as text. A
 * TextForm works suggestions into the text and tidies it. Both answer only from submit(), which
 * tests the text again.
 */
#include "pages/counter/dialogs/prompt_forms.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/billing/dish_prompts.h"
#include "pages/dialogs/dialogs.h"
#include "pages/counter/dialogs/counter_dialogs.h"

namespace {

// Hides the parser's number type behind a QVariant. A parsed 0 is still a valid one; only a failed
// parse gives an invalid one.
template <class Number>
NumberForm::Parse parsedBy(std::optional<Number> (*parse)(const QString &))
{
    return [parse](const QString &text) {
        const std::optional<Number> number = parse(text);
        return number ? QVariant::fromValue(*number) : QVariant();
    };
}

}

Task<std::optional<qint64>> askAmount(const QObject *page, QString title, QString symbol, qint64 initial, QString label)
{
    co_return co_await askForm<qint64>(page, "NumberDialog", new NumberForm(parsedBy(parseAmountInput)),
                                      {{"title", title},
                                       {"label", label},
                                       {"prefix", symbol.trimmed()},
                                       {"initial", initial > 0 ? paiseText(initial) : QString()},
                                       {"confirmLabel", "Add"}});
}

Task<std::optional<double>> askQuantity(const QObject *page, QString title, QString unit, std::optional<double> initial)
{
    // What counts is whether a quantity was given, not its size, so 0 is filled in here, while
    // askAmount() leaves the field blank for it.
    co_return co_await askForm<double>(page, "NumberDialog", new NumberForm(parsedBy(parseQuantityInput), unit),
                                      {{"title", title},
                                       {"label", "Quantity (" + unit + ")"},
                                       {"suffix", unit},
                                       {"decimals", 3},
                                       {"initial", initial ? qtyText(*initial) : QString()},
                                       {"confirmLabel", initial ? "Update" : "Add"}});
}

Task<std::optional<QString>> askText(const QObject *page, TextQuestion question)
{
    co_return co_await askForm<QString>(page, "TextDialog", new TextForm(question),
                                       {{"title", question.title},
                                        {"label", question.label},
                                        {"initial", question.initial},
                                        {"suggestions", question.suggestions},
                                        {"confirmLabel", question.action}});
}

void NumberForm::start()
{
    // For any other unit m_scale stays null, and the texts about the scale stay empty.
    if (!QStringList{"kg", "g", "l", "ml"}.contains(m_unit))
        return;
    m_scale = providers().get<ScaleService>();
    connect(m_scale.get(), &ScaleService::changed, this, &NumberForm::weighed);
    emit weighed();
}

// A litre is taken for a kilogram.
QString NumberForm::inUnit(const ScaleReading &reading) const
{
    // A reading of 0.25 kg gives 250 for g or ml, and 0.25 for kg or l.
    return qtyText(m_unit == "g" || m_unit == "ml" ? reading.kg * 1000 : reading.kg);
}

QString NumberForm::scaleText() const
{
    if (!m_scale || !m_scale->isSetUp())
        return {};
    const auto &reading = m_scale->reading();
    return reading ? "Scale: " + inUnit(*reading) + (reading->stable ? "" : " (settling)") : QStringLiteral("Waiting for the scale…");
}

QString NumberForm::weight() const
{
    const auto reading = m_scale ? m_scale->reading() : std::nullopt;
    // A reading of zero or below offers nothing to take over.
    return reading && reading->kg > 0 ? inUnit(*reading) : QString();
}

bool NumberForm::isSettled() const
{
    return m_scale && m_scale->reading() && m_scale->reading()->stable;
}

void NumberForm::submit(const QString &text)
{
    if (const QVariant answer = m_parse(text); answer.isValid())
        emit answered(answer);
}

void NumberForm::refuseDish()
{
    showToast(this, "Finish this dish, then scan the next one again.", ToastKind::Warning);
}

// Empty is an answer only where there was a text to clear; with a blank initial text mayEmpty has
// no effect.
TextForm::TextForm(const TextQuestion &question)
    : m_appends(question.appends), m_asTyped(question.asTyped), m_mayEmpty(question.mayEmpty && !question.initial.isEmpty())
{
}

// When appending, "less salt" and "no onion" give "less salt, no onion", cut at longest(). A
// suggestion found anywhere in the text, in upper or lower case, leaves it as it is. Without
// appending, the suggestion replaces the text.
QString TextForm::withSuggestion(const QString &text, const QString &suggestion) const
{
    const QString base = m_appends ? text.trimmed() : QString();
    if (base.contains(suggestion, Qt::CaseInsensitive))
        return text;
    return (base.isEmpty() ? suggestion : base + ", " + suggestion).left(longest());
}

void TextForm::submit(const QString &text)
{
    // As typed, inner spaces and line breaks stay; otherwise simplified() makes one space of each
    // run of them.
    if (accepts(text))
        emit answered(m_asTyped ? text.trimmed() : text.simplified());
}

TILLORA_QML_TYPE("Tillora.Pages", NumberForm)
TILLORA_QML_TYPE("Tillora.Pages", TextForm)
#include "moc_prompt_forms.cpp"
