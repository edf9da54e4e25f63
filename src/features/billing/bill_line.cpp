/*
 * Turns bill lines and adjustments into JSON lists and back, and compares lists of lines. Members
 * are known by their place, so new ones can go only at the end. A line has eight fixed members and
 * a ninth, an object, if there are extras; extrasOf and readExtras must agree on its keys. An
 * entry that is too short is skipped, while a member of the wrong kind stops listFrom but costs
 * readableIn just that entry.
 */
#include "features/billing/bill_line.h"
#include "core/enum_names.h"
#include "core/money/money.h"
#include <cmath>
#include <set>

namespace {

// In the order of AdjustSource. The codes are in stored bills, so a new source needs a code of its
// own and the old ones must stay.
constexpr EnumNames<AdjustSource, 4> sourceCodes{{"o", "d", "c", "l"}};

// Gives an empty object for a plain line, and toJson then adds no ninth member.
JsonObject extrasOf(const BillLine &line)
{
    JsonObject extras;
    if (!line.optionIds.isEmpty()) {
        JsonArray &ids = extras["o"].emplace_array();
        for (const QString &id : line.optionIds)
            ids.push_back(jsonText(id));
    }
    const QString note = line.note.value_or(QString()).trimmed();
    if (line.variant && !line.variant->isEmpty())
        extras["v"] = jsonText(*line.variant);
    if (!note.isEmpty())
        extras["nt"] = jsonText(note);
    // A unit is written whenever it is set, even if empty; variant and note must have text.
    if (line.unit)
        extras["u"] = jsonText(*line.unit);
    return extras;
}

void readExtras(const JsonObject &extras, BillLine &line)
{
    line.optionIds = readEach(maybeList(extras, "o"), textOf);
    line.variant = maybeText(extras, "v");
    line.note = maybeText(extras, "nt");
    line.unit = maybeText(extras, "u");
}

}

std::optional<BillLine> BillLine::fromJson(const Json &value)
{
    const JsonArray &list = elementsOf(&value);
    if (list.size() < 8)
        return std::nullopt;
    // taxInclusive is stored as 0 or 1 and read by whether the number is odd.
    BillLine line{
        .id = maybeText(list, 0).value_or(QString()),
        .dishId = maybeText(list, 1).value_or(QString()),
        .name = maybeText(list, 2).value_or(QString()),
        .qty = maybeNumber(list, 3).value_or(0),
        .price = maybeWhole(list, 4).value_or(0),
        .taxRate = maybeNumber(list, 5).value_or(0),
        .taxInclusive = maybeWhole(list, 6).value_or(0) % 2 != 0,
        .kotNo = maybeWhole(list, 7).value_or(0),
    };
    if (list.size() > 8)
        readExtras(membersOf(&list[8]), line);
    return line;
}

QList<BillLine> BillLine::listFrom(const JsonArray &list)
{
    return readEach(list, fromJson);
}

QList<BillLine> BillLine::readableIn(const Json *list)
{
    return readEach(elementsOf(list), [](const Json &value) { return unlessMalformed([&] { return fromJson(value); }); });
}

JsonArray BillLine::toJson() const
{
    JsonArray list{jsonText(id), jsonText(dishId), jsonText(name), wholeOrReal(qty), price, wholeOrReal(taxRate), int(taxInclusive), kotNo};
    if (JsonObject extras = extrasOf(*this); !extras.empty())
        list.push_back(std::move(extras));
    return list;
}

// The options are compared in order, so ["a", "b"] and ["b", "a"] are different items. Name, tax
// and KOT number play no part.
bool BillLine::sameItemAs(const BillLine &other) const
{
    return dishId == other.dishId && price == other.price && optionIds == other.optionIds && unit == other.unit;
}

qint64 BillLine::amount() const
{
    return priceFor(qty, price);
}

// Works on its own copy of the lines. With 3 of a dish here and 1 in the others, 2 remain; with 3
// in the others the line goes.
QList<BillLine> linesBeyond(QList<BillLine> lines, const QList<BillLine> &others)
{
    for (BillLine &line : lines)
        for (const BillLine &other : others)
            line.qty = round3(other.id == line.id && other.dishId == line.dishId ? line.qty - other.qty : line.qty);
    // Compares with a tolerance, not with 0, since quantities are fractions in binary and a
    // difference may leave a tiny rest.
    lines.removeIf([](const BillLine &line) { return line.qty <= sameQuantity; });
    return lines;
}

QList<qint64> kotNosOf(const QList<BillLine> &lines)
{
    std::set<qint64> numbers;
    for (const BillLine &line : lines) {
        if (line.kotNo > 0)
            numbers.insert(line.kotNo);
    }
    return {numbers.begin(), numbers.end()};
}

QString kotNosText(const QList<qint64> &numbers)
{
    QStringList texts;
    for (const qint64 number : numbers)
        texts << '#' + QString::number(number);
    return texts.join(QStringLiteral(", "));
}

std::optional<BillAdjust> BillAdjust::fromJson(const Json &value)
{
    const JsonArray &list = elementsOf(&value);
    if (list.size() < 4)
        return std::nullopt;
    // An unknown source is read as a discount, and whatever isn't "p" as a fixed amount. Cap and
    // id may be missing.
    return BillAdjust{
        .source = sourceCodes.find(textOf(list[0]).value_or(QString())).value_or(AdjustSource::Discount),
        .percent = list[1] == "p",
        .value = maybeNumber(list, 2).value_or(0),
        .name = maybeText(list, 3).value_or(QString()),
        .cap = maybeWhole(list, 4).value_or(0),
        .id = maybeText(list, 5),
    };
}

QList<BillAdjust> BillAdjust::listFrom(const JsonArray &list)
{
    return readEach(list, fromJson);
}

JsonArray BillAdjust::toJson() const
{
    // A fixed value is in paise and loses its fraction, 150.7 becoming 150; a percentage such as
    // 12.5 keeps it.
    JsonArray list{jsonText(sourceCodes[source]), percent ? "p" : "f", wholeOrReal(percent ? value : std::trunc(value)), jsonText(name)};
    // The id belongs at place 5, so a cap of 0 is written to hold place 4 when there is an id.
    if (cap > 0 || id)
        list.push_back(cap);
    if (id)
        list.push_back(jsonText(*id));
    return list;
}
