/*
 * Checks the patterns that describe scale labels and reads codes by them. parse() walks code and
 * pattern side by side, one letter for each digit, and calls problem() first, so a bad pattern
 * reads nothing.
 */
#include "features/hardware/scale_label.h"
#include "features/menu/dish_codes.h"
#include <QRegularExpression>
#include <algorithm>

std::optional<QString> ScaleLabelFormat::problem(const QString &pattern)
{
    static const QRegularExpression letters(QStringLiteral(R"(^[0-9?CWPX]{6,20}\z)"));
    // Letters that stand together span fewer places than their count. C at 1, 2 and 3 gives 2 < 3;
    // C at 1, 2 and 4 gives 3 >= 3 and is torn.
    const auto isTorn = [&](QChar letter) { return pattern.contains(letter) && pattern.lastIndexOf(letter) - pattern.indexOf(letter) >= pattern.count(letter); };
    if (!letters.match(pattern).hasMatch())
        return QStringLiteral("Use only digits and the letters C, W, P, X and ?.");
    if (!pattern.contains('C'))
        return QStringLiteral("Add the item code digits (C).");
    // Equal means both or neither, and a label holds exactly one of the two.
    if (pattern.contains('W') == pattern.contains('P'))
        return QStringLiteral("Use either weight digits (W) or price digits (P).");
    if (isTorn('C') || isTorn('W') || isTorn('P'))
        return QStringLiteral("Each group of letters must be together.");
    if (!pattern.front().isDigit())
        return QStringLiteral("Start with the flag digit the scale uses (usually 2).");
    return std::nullopt;
}

std::optional<ScaleLabel> ScaleLabelFormat::parse(const QString &code) const
{
    // The check digit is tested only here, for codes of 13 digits; the loop passes over X and ?.
    if (problem(pattern) || code.size() != pattern.size() || (code.size() == 13 && !isEan13(code)))
        return std::nullopt;
    ScaleLabel label;
    qint64 number = 0;
    // With the usual weight pattern "2100042012509" gives the code "00042" and 1250 grams. At most
    // 18 of the 20 places can be W or P, so the number fits into qint64.
    for (qsizetype i = 0; i < code.size(); ++i) {
        const QChar digit = code[i], letter = pattern[i];
        if (digit < u'0' || digit > u'9' || (letter.isDigit() && letter != digit))
            return std::nullopt;
        if (letter == u'C')
            label.code += digit;
        else if (letter == u'W' || letter == u'P')
            number = number * 10 + digit.digitValue();
    }
    (pattern.contains('W') ? label.grams : label.paise) = number;
    return number > 0 ? std::optional(label) : std::nullopt;
}
