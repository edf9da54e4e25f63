#pragma once
// Where stock came from and went in a period, as the server has added it up: bought, used by bills, wasted, and missing at counts.
#include "core/json/json.h"
#include <QDate>

enum class StockPeriod { Week, Month, LastMonth, Days30 };
QString stockPeriodLabel(StockPeriod period);
struct StockRange {                                  // milliseconds; `to` is the first moment after it
    qint64 from = 0, to = 0;
    bool operator==(const StockRange &) const = default;
};
StockRange stockRange(StockPeriod period, QDate today);      // from midnight to midnight

struct StockSum {                                    // one kind of movement of one item
    QString type, itemId, reason = {};
    double qty = 0;                                  // below 0: it left the stock, and so for its value
    qint64 value = 0;
    QString name = {}, unit = {};

    static std::optional<StockSum> fromRow(const JsonArray &row);
};

struct StockFlow {                                   // one item
    QString name = {}, unit = {};
    double used = 0, wasted = 0, variance = 0;
    qint64 purchasedValue = 0, usedValue = 0, wastedValue = 0, varianceValue = 0;
    bool isUsedWider = false;                        // not by bills alone: in production, or by another outlet
    bool operator==(const StockFlow &) const = default;
};

struct StockReport {
    QList<StockFlow> flows = {};                     // by name
    QList<std::pair<QString, qint64>> reasons = {};  // of wastage, by their codes, the largest first
    bool isWider = false;                            // something was made of stock, or went between outlets

    static StockReport of(const QList<StockSum> &rows);
    qint64 purchased() const { return sum(&StockFlow::purchasedValue); }
    qint64 used() const { return sum(&StockFlow::usedValue); }
    qint64 wasted() const { return sum(&StockFlow::wastedValue); }
    qint64 variance() const { return sum(&StockFlow::varianceValue); }
    QList<StockFlow> wasteItems() const;             // the most expensive first
    QList<StockFlow> varianceItems() const;          // the largest loss first
    bool operator==(const StockReport &) const = default;

private:
    qint64 sum(qint64 StockFlow::*value) const;
};
QString wasteReasonText(const QString &code);        // "Spoiled", or the code where nobody knows it

// What the pages say of it. A total below 0 has the opposite sign: more was sent back than bought.
struct StockFigure {
    QString label, value, caption = {};
    bool lost = false;
    bool operator==(const StockFigure &) const = default;
};
QList<StockFigure> stockFigures(const StockReport &report, const QString &symbol);
QString wasteNote(const StockFlow &flow);            // "5% of what bills used"; empty when nothing was used
QString varianceQty(const StockFlow &flow);          // "-2", "+0.5"
QString varianceNote(const StockFlow &flow);         // "bills used 8 · 25.0% missing"
