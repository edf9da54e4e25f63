/*
 * Lists the shifts of a chosen day and keeps the list live. A day set before start() is just
 * remembered; from then on setDay() swaps the followed query, and rows() turns its result into
 * report rows.
 */
#include "pages/day/shift_lines.h"
#include "core/widgets/qml_type.h"
#include "features/orders/boards.h"

void ShiftLines::start()
{
    m_isStarted = true;
    // m_day goes back to 0 first, or setDay() would take the remembered day for no change and
    // follow nothing.
    setDay(std::exchange(m_day, 0));
}

void ShiftLines::setDay(int day)
{
    if (m_day == day)
        return;
    m_day = day;
    if (!m_isStarted)
        return;
    const auto query = [id = m_restaurantId, day](Tx &tx) { return shiftsWithSales(tx, id, day); };
    const Topics topics{docsTopic(m_restaurantId, DocKind::shift), docsTopic(m_restaurantId, DocKind::bill), outboxTopic(m_restaurantId), ordersOverlay().topic(m_restaurantId)};
    follow(m_shifts, day == 0 ? nullptr : providers().get<AppDatabase>()->watch(topics, query));
    emit changed();
}

QVariantList ShiftLines::rows() const
{
    QVariantList rows;
    for (const Shift &shift : *m_shifts) {
        QStringList parts{timeText(shift.startedAt) + QStringLiteral(" – ") + (shift.endedAt ? timeText(*shift.endedAt) : "on shift")};
        if (!shift.deviceName.isEmpty())
            parts << shift.deviceName;
        parts << QString::number(shift.bills.value_or(0)) + (shift.bills == 1 ? " bill" : " bills");
        // Both amounts must be known before a difference counts: 490000 counted against 500000
        // expected reads as 10000 paise short, and an exact match adds no words.
        if (const qint64 difference = shift.counted.value_or(0) - shift.expected.value_or(0); shift.counted && shift.expected && difference != 0)
            parts << "cash " + money(std::abs(difference)) + (difference < 0 ? " short" : " over");
        rows << QVariantMap{{"label", shift.billerName}, {"value", money(shift.net.value_or(0))}, {"caption", parts.join(QStringLiteral(" · "))},
                            {"icon", shift.endedAt ? "closeDay" : "clock"}};
    }
    return rows;
}

TILLORA_QML_TYPE("Tillora.Pages", ShiftLines)
#include "moc_shift_lines.cpp"
