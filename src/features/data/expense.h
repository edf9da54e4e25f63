#pragma once
// Money spent on the restaurant, out of one account and for one category of spending.
#include "features/staff/actor.h"

struct Expense {
    QString id = {};
    QString category = QStringLiteral("misc");
    qint64 amount = 0;                       // paise
    QString accountId = QStringLiteral("cash");
    qint64 paidAt = 0;                       // milliseconds
    int day = 0;                             // the business day it counts for
    QString note = {};
    std::optional<QString> addedBy = {}, editedBy = {};   // their names
    std::optional<qint64> editedAt = {};     // or cancelled
    bool cancelled = false;                  // kept, and counts for nothing
    std::optional<QString> supplierId = {};  // when it was put on what the restaurant owes them
    std::optional<Actor> tipStaff = {};      // who was paid out their tips …
    std::optional<std::pair<int, int>> tipDays = {};   // … of these business days, first and last
    bool synced = false;                     // the server has it

    static Expense fromRow(const QString &id, const JsonObject &row, bool synced);
    static Expense fromFields(const QString &id, const JsonObject &fields);     // as an operation has them
    JsonObject toFields() const;
    bool isTipPayout() const { return category == QLatin1String("tips") && tipStaff; }
    bool operator==(const Expense &) const = default;
};

Expense withChanges(Expense stored, const Expense &before, const Expense &after);   // of what people enter

// What an operation makes of the stored expense. Nothing when it changes nothing. `byName` is who did it, as far as
// this device knows.
std::optional<JsonObject> applyExpenseOp(const std::optional<JsonObject> &stored, const JsonObject &operation,
                                         const std::optional<QString> &byName = {});
