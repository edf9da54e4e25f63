#pragma once
// Times of day for the fields in which they are shown and typed.
#include "core/time_of_day.h"
#include <QObject>
#include <QtQml/qqmlregistration.h>
#include <QVariant>

class ClockText : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
public:
    using QObject::QObject;
    Q_INVOKABLE QString of(int minutes, bool hours24) const { return timeOfDay(minutes, clock(hours24)); }
    // Nothing when it is no time.
    Q_INVOKABLE QVariant read(const QString &typed, int before, bool hours24) const
    {
        const auto minutes = typedTimeOfDay(typed, before, clock(hours24));
        return minutes ? QVariant(*minutes) : QVariant();
    }

private:
    static Hours clock(bool hours24) { return hours24 ? Hours::TwentyFour : Hours::Twelve; }
};
