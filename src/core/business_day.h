#pragma once
// A restaurant's day ends some hours after midnight. Its key, such as 20240531, names it in bills, reports and numbers.
#include <QDateTime>
#include <QString>

int businessDay(const QDateTime &moment, int dayStartMinutes);
QDateTime dayStart(QDate date, int dayStartMinutes);   // when the clock on the wall says so, also in nights in which clocks change
QDate dayDate(int dayKey);

QString dayLabel(QDate date, QDate today);   // "Today", "Tue, 4 Jun", "7 Mar", "30 Dec 2025"
QString shortDate(QDate date);               // "7 Mar"
QString monthLabel(int monthKey);            // 202405 is "May 2024"
