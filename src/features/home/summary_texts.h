#pragma once
// The words of what the owner hears.
#include <QDateTime>
#include <QString>
#include <optional>

struct OwnerFigures;

QString counted(qint64 count, const QString &noun);                      // "1 bill", "3 bills"
QString wholeMoney(qint64 paise, const QString &symbol);                 // "₹12,34,568", "USD 1,234,568"
QString changeText(qint64 today, std::optional<qint64> lastWeek, QDate date);   // " · up 12% on last Fri", or nothing

QString summaryTitle(const OwnerFigures &figures);
QString summaryBody(const OwnerFigures &figures, const QDateTime &asOf); // asOf: only where the figures may be old by then
QString checkInTitle(const OwnerFigures &figures, int which);            // of three, the longer they are away
QString checkInBody(const OwnerFigures &figures, int which, int days);
