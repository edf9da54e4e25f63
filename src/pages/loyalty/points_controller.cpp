/*
 * Narrows a customer's points entries by kind and period, and sums what is left. Both filters end
 * in update(), which asks shows() about the loaded entries. A new period also makes the history
 * fill back, as since() then gives it another start; a new kind only sifts what is loaded.
 */
#include "pages/loyalty/points_controller.h"
#include "core/widgets/qml_type.h"

TILLORA_QML_TYPE("Tillora.Pages", PointsController)

PointsController::PointsController(QObject *parent) : PointsLedger(parent)
{
    connect(&m_period, &PeriodFilter::changed, this, [this] {
        update();
        history()->fillBack();
    });
}

QVariantList PointsController::kinds() const
{
    QVariantList kinds;
    // The value is the position less one: "All" gets -1, "Earned" 0, "Bill changes" 3. shows()
    // compares it with the entry's kind, so the order must stay that of PointsKind.
    for (const char *text : {"All", "Earned", "Redeemed", "Adjusted", "Bill changes"})
        kinds << QVariantMap{{"value", int(kinds.size()) - 1}, {"text", text}};
    return kinds;
}

void PointsController::setKind(int kind)
{
    m_kind = kind;
    update();
}

bool PointsController::shows(const PointsEntry &entry) const
{
    return (m_kind < 0 || int(entry.kind) == m_kind) && m_period.includes(QDateTime::fromMSecsSinceEpoch(entry.at));
}

std::optional<QDateTime> PointsController::since() const
{
    const auto span = m_period.span();
    return span ? std::optional(span->start) : std::nullopt;
}

QVariantList PointsController::totals() const
{
    // `out` stays at or below zero: +30, -10 and +5 give 35 in and -10 out.
    qint64 in = 0, out = 0;
    for (const PointsEntry &entry : shownEntries())
        (entry.points > 0 ? in : out) += entry.points;
    return {QVariantMap{{"label", "Points in"}, {"value", "+" + QString::number(in)}, {"caption", countedSince()}},
            QVariantMap{{"label", "Points out"}, {"value", signedPoints(out)}, {"caption", countedSince()}}};
}

#include "moc_points_controller.cpp"
