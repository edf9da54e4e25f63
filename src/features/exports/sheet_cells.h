#pragma once
// What the cells of reports hold: amounts as rupees, counts as whole numbers, days and times as text.
#include "core/sheets/write_xlsx.h"
#include "features/exports/export_context.h"

inline double rupees(qint64 paise) { return double(paise) / 100; }
double percentIn(qint64 part, qint64 whole);           // a percentage with one decimal
inline XlsxCell textCell(const std::optional<QString> &text) { return text.value_or(QString()); }
inline QString nameOf(const std::optional<Actor> &person) { return person ? person->name.trimmed() : QString(); }
inline QString nameOf(const std::optional<BillCustomer> &customer) { return customer ? customer->name.trimmed() : QString(); }

// Of a moment in seconds since 1970, where the till is.
QString dateAt(qint64 seconds);                    // "05/03/2026"
QString timeAt(qint64 seconds);                    // "21:40"
QString momentAt(std::optional<qint64> seconds);   // both, or nothing
