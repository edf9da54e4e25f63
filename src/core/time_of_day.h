#pragma once
// Times of day, in minutes after midnight, as they are shown and typed.
#include <QString>
#include <optional>

enum class Hours { Twelve, TwentyFour };

QString timeOfDay(int minutes, Hours hours = Hours::Twelve);   // "9:05 PM", "21:05"

// "9", "930", "9.30 pm" or "21:30". Where neither am nor pm is said, it is what is nearer to the time `before`.
std::optional<int> typedTimeOfDay(const QString &typed, int before, Hours hours = Hours::Twelve);
