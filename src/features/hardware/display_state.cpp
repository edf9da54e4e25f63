/*
 * Builds the state of an open bill and carries states over the link as JSON. toJson() and
 * fromJson() have to agree on each short key, as a field that only one of them knows is lost on
 * the way. Keys that are left out read back as defaults, which keeps messages short.
 */
#include "features/hardware/display_state.h"
#include "core/enum_names.h"
#include "core/money/money.h"

// In the order of DisplayStage. These names are what is sent, so a new stage needs its name at the
// same position.
static constexpr EnumNames<DisplayStage, 4> stages{{"idle", "cart", "pay", "done"}};

std::optional<DisplayLine> DisplayLine::fromJson(const Json &value)
{
    const JsonObject *json = value.if_object();
    // An element that is no object gives no line, while an object without an amount gives a line
    // of 0.
    if (!json)
        return std::nullopt;
    return DisplayLine{.name = anyText(memberOf(*json, "n")), .quantity = anyText(memberOf(*json, "q")),
                       .amount = maybeWhole(*json, "a").value_or(0), .detail = textAt(*json, "d")};
}

JsonObject DisplayLine::toJson() const
{
    JsonObject json{{"n", jsonText(name)}, {"q", jsonText(quantity)}, {"a", amount}};
    putText(json, "d", detail);
    return json;
}

// Copies the totals as they were worked out and adds up nothing itself. The tip stays outside the
// total, and a negative one becomes 0.
DisplayState DisplayState::cart(const QList<BillLine> &lines, const QString &name, const QString &symbol, qint64 tip, const BillTotals &totals)
{
    DisplayState state{.stage = DisplayStage::Cart, .name = name, .symbol = symbol, .subtotal = totals.subtotal, .discount = totals.discount,
                       .tax = totals.tax(), .charges = totals.charges, .roundOff = totals.roundOff, .total = totals.total, .tip = std::max(tip, qint64(0))};
    for (const BillLine &line : lines)
        state.lines.append({line.name, qtyText(line.qty) + (line.unit ? ' ' + *line.unit : QString()), line.amount(), line.variant});
    return state;
}

DisplayState DisplayState::fromJson(const JsonObject &json)
{
    const auto amount = [&json](const char *key) { return maybeWhole(json, key).value_or(0); };
    // Supplies the usual currency symbol when a message names none, so the default stands only in
    // the struct.
    const DisplayState blank;
    // An unknown or missing stage becomes Idle. upiLink, upiId, received and number stay empty
    // when their keys are missing, since "none" means something other than 0 or an empty text
    // there.
    return {
        .stage = stages.find(textAt(json, "k").value_or(QString())).value_or(DisplayStage::Idle),
        .name = textAt(json, "name").value_or(QString()),
        .message = textAt(json, "msg").value_or(QString()),
        .symbol = textAt(json, "sym").value_or(blank.symbol),
        .lines = readEach(elementsOf(memberOf(json, "lines")), &DisplayLine::fromJson),
        .subtotal = amount("sub"),
        .discount = amount("disc"),
        .tax = amount("tax"),
        .charges = amount("chg"),
        .roundOff = amount("ro"),
        .total = amount("total"),
        .tip = std::max(amount("tip"), qint64(0)),
        .upiLink = textAt(json, "upi"),
        .upiId = textAt(json, "upiId"),
        .received = maybeWhole(json, "rcv"),
        .change = amount("change"),
        .number = textAt(json, "no"),
    };
}

JsonObject DisplayState::toJson() const
{
    JsonObject json{{"k", jsonText(stages[stage])}, {"name", jsonText(name)}};
    if (!message.isEmpty())
        json["msg"] = jsonText(message);
    json["sym"] = jsonText(symbol);
    if (!lines.isEmpty())
        json["lines"] = jsonList(lines);
    putWhole(json, "sub", subtotal);
    putWhole(json, "disc", discount);
    putWhole(json, "tax", tax);
    putWhole(json, "chg", charges);
    putWhole(json, "ro", roundOff);
    // Written even when it is 0.
    json["total"] = total;
    putWhole(json, "tip", tip);
    putText(json, "upi", upiLink);
    putText(json, "upiId", upiId);
    // Tests whether there is a value and not whether it is above 0: a received amount of 0 is sent
    // and comes back as 0, not as nothing.
    if (received)
        json["rcv"] = *received;
    putWhole(json, "change", change);
    putText(json, "no", number);
    return json;
}
