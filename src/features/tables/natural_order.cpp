/*
 * Compares names piece by piece, each piece being a run of digits or of other characters. Digits
 * are compared by their value and the rest as text, all in lower case; the first pair that differs
 * decides.
 */
#include "features/tables/natural_order.h"
#include <algorithm>

namespace {

bool isDigit(QChar letter)
{
    return letter >= u'0' && letter <= u'9';
}

// Takes the digits, or what stands before the next digit, off the front.
QStringView takeRun(QStringView &rest)
{
    // The rest must not be empty here. The run has at least one character, so the loop in
    // naturalCompare() comes to an end.
    const bool digits = isDigit(rest.front());
    const auto end = std::ranges::find_if(rest, [digits](QChar letter) { return isDigit(letter) != digits; });
    const QStringView run = rest.first(end - rest.begin());
    rest = rest.sliced(run.size());
    return run;
}

QStringView withoutZeros(QStringView digits)
{
    while (digits.startsWith(u'0'))
        digits = digits.sliced(1);
    return digits;
}

int compareRuns(QStringView a, QStringView b)
{
    if (!isDigit(a.front()) || !isDigit(b.front()))
        return a.compare(b);
    a = withoutZeros(a);
    b = withoutZeros(b);
    // Without leading zeros the longer number is the larger one, so no number is too long: 007
    // becomes 7 and comes before 12.
    return a.size() == b.size() ? a.compare(b) : a.size() < b.size() ? -1 : 1;
}

}

int naturalCompare(const QString &a, const QString &b)
{
    const QString lowerA = a.toLower(), lowerB = b.toLower();
    QStringView restA = lowerA, restB = lowerB;
    while (!restA.isEmpty() && !restB.isEmpty()) {
        if (const int order = compareRuns(takeRun(restA), takeRun(restB)))
            return order;
    }
    // The name that ends first comes first: T1 against T1a gives -1.
    return int(restB.isEmpty()) - int(restA.isEmpty());
}
