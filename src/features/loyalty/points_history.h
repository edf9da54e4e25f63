#pragma once
// What has happened to a customer's points, as the server keeps it.
#include "core/async/task.h"
#include "core/providers.h"
#include "features/loyalty/customer_loyalty.h"
#include <QDate>

enum class PointsKind { Earned, Redeemed, Adjusted, BillChanged };

struct PointsEntry {
    QString id = {};
    PointsKind kind = PointsKind::Adjusted;
    qint64 points = 0;                       // with their sign
    qint64 at = 0;                           // milliseconds
    std::optional<QString> billId = {};
    QString billNumber = {};                 // where this device has the bill
    QString note = {}, by = {};

    static std::optional<PointsEntry> fromJson(const JsonObject &json);
    QString title() const;                   // "Points earned · SR-120"
    QString detail(QDate today) const;       // "Today, 3:07 pm · Goodwill · by Rohan Deshmukh"
    bool operator==(const PointsEntry &) const = default;
};
QString signedPoints(qint64 points);         // "+20", "−5", "0"

// The newest entries, or those from `last` on: several may have its time, so it may come again.
struct PointsPage {
    QList<PointsEntry> entries = {};
    CustomerLoyalty totals = {};
};
Task<PointsPage> loadPoints(Providers &providers, QString restaurantId, QString customerId, std::optional<PointsEntry> last = {});
