/*
 * Translates the types of stock moves and the reasons for waste to and from their codes, gives
 * their labels and directions, and reads moves from JSON. The tables are indexed by the enum's
 * value, so their order must be that of the enum. A move without a known type or a time is
 * rejected as a whole.
 */
#include "features/data/stock_move.h"
#include "core/enum_names.h"

namespace {

constexpr EnumNames<MoveType, 11> moveCodes{{"open", "in", "waste", "adj", "sale", "void", "staff", "xout", "xin", "ret", "prod"}};
constexpr EnumNames<MoveType, 11> moveLabels{{"Opening stock", "Stock in", "Wastage", "Stock count", "Sale", "Bill void", "Staff meal",
                                              "Sent to outlet", "Received from outlet", "Returned to supplier", "Production"}};
// 1 adds to the stock and -1 takes from it. It is 0 for a stock count, which sets the quantity,
// and for production, which has lines in both directions. The size comes from the list itself, so
// a new type needs its sign at the right place here.
constexpr std::array moveSigns{1, 1, -1, 0, -1, 1, -1, -1, 1, -1, 0};

constexpr EnumNames<WasteReason, 5> wasteCodes{{"expired", "spoiled", "damaged", "leftover", "other"}};
constexpr EnumNames<WasteReason, 5> wasteLabels{{"Expired", "Spoiled", "Damaged", "Leftover", "Other"}};

}

QString moveTypeCode(MoveType type)
{
    return moveCodes[type];
}

QString moveTypeLabel(MoveType type)
{
    return moveLabels[type];
}

int moveTypeSign(MoveType type)
{
    return moveSigns[size_t(type)];
}

std::optional<MoveType> moveTypeFromCode(const QString &code)
{
    return moveCodes.find(code);
}

QString wasteReasonCode(WasteReason reason)
{
    return wasteCodes[reason];
}

QString wasteReasonLabel(WasteReason reason)
{
    return wasteLabels[reason];
}

std::optional<WasteReason> wasteReasonFromCode(const QString &code)
{
    return wasteCodes.find(code);
}

std::optional<MoveLine> MoveLine::fromJson(const Json &value)
{
    const JsonArray &list = elementsOf(&value);   // item, quantity, cost, name, unit and what was counted
    // The unit is the fifth element, so a shorter line can't be read. What was counted is a sixth
    // that may be absent.
    if (list.size() < 5)
        return std::nullopt;
    return MoveLine{
        .itemId = textOf(list[0]).value_or(QString()),
        .qty = numberOf(list[1]).value_or(0),
        .unit = textOf(list[4]).value_or(QString()),
        .counted = list.size() > 5 ? numberOf(list[5]) : std::nullopt,
    };
}

std::optional<StockMove> StockMove::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto type = moveTypeFromCode(textAt(json, "t").value_or(QString()));
    const auto at = wholeAt(json, "at");
    if (!type || !at)
        return std::nullopt;
    // Times come in seconds or milliseconds, told apart by size: 1'700'000'000 is below the limit
    // and is multiplied by 1000, 1'700'000'000'000 is above it and stays.
    const bool isSeconds = *at <= 100'000'000'000;
    StockMove move{
        .id = textAt(json, "id").value_or(QString()),
        .type = *type,
        .at = isSeconds ? *at * 1000 : *at,
        .byName = textAt(groupAt(json, "by"), "name").value_or(QString()),
        .note = textAt(json, "nt").value_or(QString()),
        .reason = wasteReasonFromCode(textAt(json, "rs").value_or(QString())),
    };
    // A line that can't be read is left out, and the move keeps the others.
    for (const Json &entry : elementsOf(memberOf(json, "l"))) {
        if (const auto line = MoveLine::fromJson(entry))
            move.lines.append(*line);
    }
    return move;
}
