/*
 * Turns a scale's raw bytes into lines, and a line into a weight in kilograms. The splitter keeps
 * an unfinished line in m_line between calls, so a reading may arrive in pieces. The parser holds
 * no state and judges a line by itself.
 */
#include "features/hardware/scale_reading.h"
#include "core/money/money.h"
#include <QRegularExpression>

static constexpr qsizetype longestLine = 256;

QStringList ScaleLineSplitter::add(const QByteArray &bytes)
{
    QStringList lines;
    for (const char byte : bytes) {
        const bool isEnd = byte == '\x02' || byte == '\x03' || byte == '\n' || byte == '\r';
        // CR LF gives one line, not two: the second end finds m_line empty.
        if (isEnd && !m_line.isEmpty())
            lines << std::exchange(m_line, {});
        else if (!isEnd && m_line.size() < longestLine)
            m_line += QLatin1Char(byte);
        else
            m_line.clear();                  // no scale's line is so long
    }
    return lines;
}

std::optional<ScaleReading> parseScaleLine(const QString &line)
{
    static const QRegularExpression unprintable(R"([^\x20-\x7E])"), fault(R"(\b(OL|OVER|ERR|ERROR)\b)"), moving(R"((^|[\s,])(US|M)([\s,]|\z))"),
        number(R"(([-+])?\s*(\d+(?:\.\d+)?)\s*(KG|LB|G)?)"),
        comma(R"(\d,(\d{3}\.\d+|\d+)\s*(KG|LB|G))");   // between thousands, or before a fraction: nobody can tell
    const QString text = QString(line).replace(unprintable, " ").toUpper();
    // Without the comma check, "1,5 KG" would match as 1 and then as 5 KG, and pass for 5 kg.
    if (text.contains(fault) || text.contains(comma))
        return std::nullopt;
    QRegularExpressionMatch weight;          // the last one with a unit, or else the last one
    for (auto found = number.globalMatch(text); found.hasNext();) {
        const auto next = found.next();
        // "1.5KG 3" keeps 1.5: a bare number can't displace one with a unit.
        if (next.hasCaptured(3) || !weight.hasCaptured(3))
            weight = next;
    }
    if (!weight.hasMatch())
        return std::nullopt;
    const QString unit = weight.captured(3);
    // 500 G gives 0.5; a number without a unit counts as kilograms.
    const double value = weight.captured(2).toDouble() * (unit == "G" ? 0.001 : unit == "LB" ? 0.45359237 : 1);
    // A negative weight is still a reading, of 0.
    return ScaleReading{.kg = weight.captured(1) == "-" ? 0 : round3(value), .stable = !text.contains(moving)};
}
