#pragma once
// Why stock came or went, and an item's history as the server tells it.
#include "core/json/json.h"
#include <QList>

enum class MoveType { Open, StockIn, Waste, Adjust, Sale, Voided, StaffMeal, TransferOut, TransferIn, Returned, Production };
QString moveTypeCode(MoveType type);
QString moveTypeLabel(MoveType type);
int moveTypeSign(MoveType type);                    // what a quantity of it does to the stock: 1 adds, -1 takes
std::optional<MoveType> moveTypeFromCode(const QString &code);

enum class WasteReason { Expired, Spoiled, Damaged, Leftover, Other };
QString wasteReasonCode(WasteReason reason);
QString wasteReasonLabel(WasteReason reason);
std::optional<WasteReason> wasteReasonFromCode(const QString &code);

struct MoveLine {
    QString itemId;
    double qty = 0;                                 // below 0: taken from the stock
    QString unit = {};
    std::optional<double> counted = {};             // what a stock count found

    static std::optional<MoveLine> fromJson(const Json &value);
    bool operator==(const MoveLine &) const = default;
};

struct StockMove {
    QString id;
    MoveType type = MoveType::Adjust;
    qint64 at = 0;                                  // milliseconds
    QString byName = {};
    QList<MoveLine> lines = {};
    QString note = {};
    std::optional<WasteReason> reason = {};

    static std::optional<StockMove> fromJson(const Json &value);   // nothing for a type of move that is unknown here
    bool operator==(const StockMove &) const = default;
};
