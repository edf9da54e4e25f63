#pragma once
// How all our slips write amounts, times and pairs of texts.
#include "features/account/account.h"
#include "features/printing/escpos.h"

QString slipAmount(qint64 paise, bool isIndian);   // "1,23,456.50", "12" or abroad "123,456.50"
QString slipTotal(qint64 paise, const Restaurant &restaurant);   // with the currency: "Rs.12", "EUR 12"
QString slipDay(qint64 seconds);                   // "05/03/2026"
QString slipTime(qint64 seconds);                  // "1:05 PM"
QString slipDate(qint64 seconds);                  // both

// On one line where both fit. Either may be empty.
void pairFit(EscPos &slip, const QString &left, const QString &right);
void pairsFit(EscPos &slip, const QStringList &texts);   // two on each line

// The further lines of a long value begin under its first.
void hang(EscPos &slip, const QString &label, const QString &value);

// In the middle, twice as large where that fits.
void bigLine(EscPos &slip, const QString &text);
