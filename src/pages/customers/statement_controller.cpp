/*
 * Narrows a customer's ledger down by kind and by period, and adds up the entries. Both filters
 * meet in shows(), while since() gives the start of the period alone. A change of either one runs
 * update().
 */
#include "pages/customers/statement_controller.h"
#include "core/widgets/qml_type.h"
#include "pages/widgets/choices.h"

StatementController::StatementController(QObject *parent) : CustomerLedger(parent)
{
    // A new period moves the bound that since() gives, so the history is also asked to fill back.
    // A new kind leaves that bound alone.
    connect(&m_period, &PeriodFilter::changed, this, [this] {
        update();
        history()->fillBack();
    });
}

QVariantList StatementController::kinds() const
{
    using enum StatementKind;
    return choices({All, Bills, Payments, Refunds, Adjustments}, &statementKindLabel);
}

void StatementController::setKind(int kind)
{
    m_kind = StatementKind(kind);
    update();
}

std::optional<QDateTime> StatementController::since() const
{
    const auto span = m_period.span();
    // No span means no lower bound. The end of a span is left to shows(), which tests each entry
    // with includes().
    return span ? std::optional(span->start) : std::nullopt;
}

bool StatementController::shows(const MoneyTxn &entry) const
{
    return CustomerLedger::shows(entry) && isOfKind(entry, m_kind) && m_period.includes(QDateTime::fromMSecsSinceEpoch(entry.at));
}

QVariantList StatementController::totals() const
{
    const StatementTotals totals = statementTotals(pendingEntries() + sentEntries(), justReversed());
    return {QVariantMap{{"label", "Added to dues"}, {"value", money(totals.added)}, {"caption", countedSince()}},
            QVariantMap{{"label", "Paid or taken off"}, {"value", money(totals.paid)}, {"caption", countedSince()}}};
}

QString StatementController::whyEmpty() const
{
    if (!isEmpty())
        return {};
    if (m_kind == StatementKind::All && m_period.period() == HistoryPeriod::All)
        return noEntriesYet();
    // While older entries remain to be loaded, an empty list proves nothing yet, so the text says
    // so.
    return hasOlder() ? QStringLiteral("Nothing like this in what is loaded so far.") : QStringLiteral("Nothing matches these filters.");
}

TILLORA_QML_TYPE("Tillora.Pages", StatementController)
#include "moc_statement_controller.cpp"
