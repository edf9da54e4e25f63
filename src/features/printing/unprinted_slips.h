#pragma once
// Slips that no printer had taken when the program or its power ended. The person hears of them at the next start.
#include "core/db/app_database.h"

class Providers;

class UnprintedSlips {
public:
    static std::shared_ptr<UnprintedSlips> build(Providers &providers);
    explicit UnprintedSlips(std::shared_ptr<AppDatabase> database) : m_database(std::move(database)) {}

    Task<> keep(QString restaurantId, QString slip);   // "KOT #14"
    Task<> drop(QString restaurantId, QString slip);   // once, as it is printed or somebody knows
    Task<QStringList> take(QString restaurantId);      // each is told once

private:
    std::shared_ptr<AppDatabase> m_database;           // the session has ended before the last of them fails
};
