/*
 * Turns what is typed into a plain number and refuses it where it has too many digits. Since the
 * field then shows a point for a typed comma, that number is remembered, and its point is read as
 * a comma again while the text continues or shortens it.
 */
#include "core/widgets/number_rule.h"
#include "core/money/plain_number.h"
#include "core/widgets/qml_type.h"
#include <QRegularExpression>

NumberRule::Reading NumberRule::readingOf(QString typed) const
{
    // After "2,5" the field says "2.5"; a further 3 and 4 are read as "2,534", and so as
    // thousands.
    const bool goesOn = !m_sinceComma.isEmpty() && (typed.startsWith(m_sinceComma) || m_sinceComma.startsWith(typed));
    if (goesOn && typed.count('.') == 1)
        typed.replace('.', ',');
    const QString number = plainNumber(typed);
    return {number, typed.contains(',') && number.contains('.') ? number : QString()};
}

QValidator::State NumberRule::validate(QString &text, int &cursor) const
{
    const Reading reading = readingOf(text);
    const QRegularExpression fitting(QStringLiteral("^\\d{0,%1}(\\.\\d{0,%2})?\\z").arg(m_digits).arg(m_decimals));
    if (!fitting.match(reading.number).hasMatch())
        return Invalid;
    m_sinceComma = reading.sinceComma;
    // "1,234" becomes "1234", and a cursor at 5 goes to 4.
    cursor = std::max(0, cursor + int(reading.number.size() - text.size()));
    text = reading.number;
    return Acceptable;
}

QString NumberRule::read(QString typed)
{
    if (typed.isEmpty())                     // also while a field puts in what is read here
        return typed;
    const Reading reading = readingOf(typed);
    m_sinceComma = reading.sinceComma;
    return reading.number;
}

TILLORA_QML_TYPE("Tillora.Kit", NumberRule)
#include "moc_number_rule.cpp"
