/*
 * Reads money movements from JSON into structs and answers what a single entry means for one
 * account. Codes and labels sit in tables that go by the position of the enum's values. An entry
 * is read once by fromJson, which builds its lines with listFrom; amountFor, canReverse and peerOf
 * then work on that struct alone and change nothing.
 */
#include "core/enum_names.h"
#include "features/data/money_models.h"
#include <algorithm>

namespace {

// Same order as TxnType, and so are the labels: a value added in the middle of the enum has to go
// into both tables at the same place.
constexpr EnumNames<TxnType, 8> typeCodes{{"open", "in", "out", "xfer", "sale", "rfd", "exp", "rev"}};
constexpr EnumNames<TxnType, 8> typeLabels{{"Opening balance", "Money in", "Money out", "Transfer", "Sale", "Refund", "Expense", "Reversal"}};
constexpr EnumNames<MoneyEntryMode, 3> modeLabels{{"Money in", "Money out", "Transfer"}};

}

QString txnTypeLabel(TxnType type)
{
    return typeLabels[type];
}

QString txnTypeCode(TxnType type)
{
    return typeCodes[type];
}

std::optional<TxnType> txnTypeFromCode(const QString &code)
{
    return typeCodes.find(code);
}

QString moneyEntryModeLabel(MoneyEntryMode mode)
{
    return modeLabels[mode];
}

// A pair that is too short or has the wrong types is left out without an error: [["a", 500],
// ["b"]] gives one line of 500.
std::vector<MoneyLine> MoneyLine::listFrom(const Json *value)
{
    std::vector<MoneyLine> lines;
    for (const Json &element : elementsOf(value)) {
        const JsonArray &pair = elementsOf(&element);
        const auto account = pair.size() < 2 ? std::nullopt : textOf(pair[0]);
        const auto paise = pair.size() < 2 ? std::nullopt : wholeOf(pair[1]);
        if (account && paise)
            lines.push_back({.accountId = *account, .paise = *paise});
    }
    return lines;
}

JsonArray MoneyLine::toJson() const
{
    return {jsonText(accountId), paise};
}

std::optional<MoneyTxn> MoneyTxn::fromJson(const JsonObject &json)
{
    const auto id = textAt(json, "id");
    const auto type = txnTypeFromCode(textAt(json, "t").value_or(QString()));
    const auto at = wholeAt(json, "at");
    if (!id || !type || !at)
        return std::nullopt;
    // A "by" of null counts as absent, because needObject is for a value that must be an object.
    // The field pending isn't read here and stays false.
    const Json *by = memberOf(json, "by");
    return MoneyTxn{
        .id = *id,
        .type = *type,
        .at = *at,
        .lines = MoneyLine::listFrom(memberOf(json, "l")),
        .by = by && !by->is_null() ? maybeText(needObject(json, "by"), "name") : std::nullopt,
        .ref = maybeText(json, "ref"),
        .reversedBy = maybeText(json, "rv"),
        .note = maybeText(json, "nt"),
        .category = maybeText(json, "c"),
        .customer = maybeText(json, "cu"),
        .supplierId = maybeText(json, "sp"),
    };
}

qint64 MoneyTxn::amountFor(const QString &accountId) const
{
    // Takes the first line on the account and doesn't add up several. An account that the entry
    // doesn't touch gives 0.
    const auto line = std::ranges::find(lines, accountId, &MoneyLine::accountId);
    return line == lines.end() ? 0 : line->paise;
}

bool MoneyTxn::canReverse() const
{
    const bool isOfGuestsBill = type == TxnType::Transfer && ref && !supplierId;     // what was given back in another way than it came in
    const bool isUndoneElsewhere = type == TxnType::Reversal || type == TxnType::Expense || type == TxnType::Sale || type == TxnType::Refund;
    return !pending && !reversedBy && !isUndoneElsewhere && !isOfGuestsBill;
}

std::optional<QString> MoneyTxn::peerOf(const QString &accountId) const
{
    const auto peer = std::ranges::find_if(lines, [&](const MoneyLine &line) { return line.accountId != accountId; });
    return type == TxnType::Transfer && peer != lines.end() ? std::optional(peer->accountId) : std::nullopt;
}
