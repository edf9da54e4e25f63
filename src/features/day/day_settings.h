#pragma once
// How the restaurant opens and closes its day, and the billers who share its tills in shifts.
#include "features/account/account.h"

struct Biller {
    QString key, name;
    QString salt, hash;                      // of their PIN
    std::optional<int> from = {}, to = {};   // minutes after midnight: their usual shift

    static Biller create(const QString &restaurantId, const QString &name, const QString &pin);
    static std::optional<Biller> decode(const QString &key, const Json &value);
    QString encode() const;
    void setPin(const QString &restaurantId, const QString &pin);
    bool checkPin(const QString &restaurantId, const QString &pin) const;
    bool worksAt(int minutes) const;         // also over midnight
    QString hours() const;                   // "8:00 am – 1:00 pm", or nothing
    bool operator==(const Biller &) const = default;
};

struct DaySettings {
    bool openDay = false;                    // before the first bill somebody counts the drawer
    bool closeDay = false;
    std::optional<int> remindAt = {};        // minutes after midnight, when the day is not closed by then
    bool shiftsOn = false;
    QList<Biller> billers = {};              // by the start of their shifts

    static DaySettings of(const Restaurant &restaurant);
    bool hasShifts() const { return shiftsOn && !billers.isEmpty(); }
    const Biller *biller(const QString &key) const;
    // Who probably begins now, unless it is `exceptKey`, who hands over.
    const Biller *billerAt(int minutes, const QString &exceptKey = {}) const;
};

QString minutesText(int minutes);            // "1:00 pm"
QString timeText(qint64 milliseconds);
