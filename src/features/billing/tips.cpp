/*
 * Reads and writes the tip settings of a restaurant, and turns the tip of an open bill into that
 * of a saved one and back. Presets have two text forms: the short codes in the settings, and what
 * people type, which is in rupees rather than paise. CartTip::toBill works out the amount with
 * amountOn and hands it to billTip, which shares it among the chosen staff. A tip without shares
 * belongs to the pool, in memory and in JSON alike.
 */
#include "features/billing/tips.h"
#include "core/money/money.h"
#include <algorithm>
#include <cmath>

namespace {

const JsonObject &tipSettings(const Restaurant &restaurant)
{
    return groupAt(restaurant.settings, "tp");
}

}

std::optional<TipPreset> TipPreset::parse(const QString &code)
{
    bool isNumber = false;
    const double value = code.mid(1).toDouble(&isNumber);
    // Written as a negation so that "nan", for which each comparison is false, is refused as well.
    // The upper limit keeps amounts well within what a double holds exactly and a qint64 can take.
    if (!isNumber || !(value > 0) || value > 0x1p40)
        return std::nullopt;
    if (code.startsWith('p') && value <= 100)
        return TipPreset{.percent = true, .value = value};
    // Amounts are whole paise: "f2000.7" becomes 2000, and "f0.5" is refused since it would become
    // 0.
    if (code.startsWith('f') && value >= 1)
        return TipPreset{.percent = false, .value = std::trunc(value)};
    return std::nullopt;
}

QString TipPreset::code() const
{
    return (percent ? 'p' : 'f') + numberText(value);
}

static std::optional<TipPreset> typedTipPreset(QString text)
{
    const bool isPercent = text.endsWith('%');
    if (isPercent)
        text.chop(1);
    bool isNumber = false;
    // Percentages stay as typed, while amounts go from rupees to whole paise: "20" gives 2000.
    // "0.004" rounds to 0 and is refused by the lower limit of 1 below.
    const double number = text.trimmed().toDouble(&isNumber), value = isPercent ? number : std::round(number * 100);
    if (!isNumber || !(number > 0) || value < (isPercent ? 0 : 1) || value > (isPercent ? 100 : 0x1p40))
        return std::nullopt;
    return TipPreset{.percent = isPercent, .value = value};
}

std::optional<std::vector<TipPreset>> typedTipPresets(const QString &text)
{
    constexpr size_t most = 8;                                   // fit beside each other
    std::vector<TipPreset> presets;
    for (const QString &part : text.split(',')) {
        // Lets a trailing or doubled comma pass, as in "5%, 10%,". Any other part that can't be
        // read refuses the whole text.
        if (part.trimmed().isEmpty())
            continue;
        const auto preset = typedTipPreset(part.trimmed());
        if (!preset)
            return std::nullopt;
        presets.push_back(*preset);
    }
    // The minimum makes sure that this only shortens; a plain resize would fill up a shorter list
    // with empty presets. Parts past the limit have been read by now, so a wrong one among them is
    // still refused.
    presets.resize(std::min(presets.size(), most));
    return presets;
}

QString tipPresetsText(const std::vector<TipPreset> &presets)
{
    QStringList texts;
    for (const TipPreset &preset : presets)
        texts << (preset.percent ? numberText(preset.value) + '%' : paiseText(qint64(preset.value)));
    return texts.join(", ");
}

bool tipsOn(const Restaurant &restaurant)
{
    return !flagAt(tipSettings(restaurant), "off");
}

TipTo tipTo(const Restaurant &restaurant)
{
    // Anything but "srv", a missing entry included, means the pool.
    return textAt(tipSettings(restaurant), "to") == QLatin1String("srv") ? TipTo::Server : TipTo::Pool;
}

std::vector<TipPreset> tipPresets(const Restaurant &restaurant)
{
    const JsonArray *codes = arrayAt(tipSettings(restaurant), "pr");
    // The defaults, 5 %, 10 %, 20 and 50 rupees, apply only when there is no list. An empty list
    // is a choice of its own and gives no presets.
    if (!codes)
        return {{true, 5}, {true, 10}, {false, 2000}, {false, 5000}};
    std::vector<TipPreset> presets;
    for (const Json &code : *codes) {
        if (const auto preset = TipPreset::parse(textOf(code).value_or(QString())))
            presets.push_back(*preset);
    }
    return presets;
}

QHash<QString, int> tipPoints(const Restaurant &restaurant)
{
    QHash<QString, int> points;
    for (const Json &entry : elementsOf(memberOf(tipSettings(restaurant), "sh"))) {
        const QString text = textOf(entry).value_or(QString());   // "<staff id>:<points>"
        // Split at the last colon, so an id may contain colons itself: "a:b:3" gives 3 points to
        // "a:b".
        const qsizetype colon = text.lastIndexOf(':');
        bool isNumber = false;
        const int count = text.mid(colon + 1).toInt(&isNumber);
        // 0 is kept rather than dropped, because it takes somebody out of the pool, whereas a
        // missing entry leaves them the usual points. For an id that occurs twice, the last entry
        // counts.
        if (colon > 0 && isNumber && count >= 0 && count <= 10)
            points[text.left(colon)] = count;
    }
    return points;
}

BillTip BillTip::withAccount(std::optional<QString> id) const
{
    BillTip tip = *this;
    tip.account = std::move(id);
    return tip;
}

std::optional<BillTip> BillTip::fromJson(const Json *value)
{
    const JsonObject &json = membersOf(value);
    BillTip tip{.amount = wholeAt(json, "a").value_or(0), .account = textAt(json, "ac")};
    if (tip.amount < 1)
        return std::nullopt;
    for (const Json &entry : elementsOf(memberOf(json, "s"))) {
        const JsonArray &share = elementsOf(&entry);
        // A share is an id, a name and an amount, in this order. Entries of another shape are
        // skipped; a name that isn't text becomes empty.
        if (share.size() == 3 && share[0].is_string() && share[2].is_number())
            tip.split.push_back({*textOf(share[0]), textOf(share[1]).value_or(QString()), wholeOf(share[2]).value_or(0)});
    }
    return tip;
}

JsonObject BillTip::toJson() const
{
    JsonObject json{{"a", amount}};
    putText(json, "ac", account);
    // The key is left out for the pool, which fromJson reads back as no shares.
    if (pooled())
        return json;
    JsonArray &shares = json["s"].emplace_array();
    for (const Share &share : split)
        shares.push_back(JsonArray{jsonText(share.id), jsonText(share.name), share.amount});
    return json;
}

std::optional<BillTip> billTip(qint64 amount, const std::vector<Actor> &staff, std::optional<QString> account)
{
    if (amount < 1)
        return std::nullopt;
    BillTip tip{.amount = amount, .account = std::move(account)};
    const auto count = qint64(staff.size());
    for (qint64 i = 0; i < count; ++i) {
        const Actor &person = staff[size_t(i)];
        // The first ones get one paisa more until the remainder is used up: 1000 among three gives
        // 334, 333 and 333. Without staff the loop doesn't run, so nothing is divided by 0.
        tip.split.push_back({person.id, person.name, amount / count + (i < amount % count ? 1 : 0)});
    }
    return tip;
}

qint64 CartTip::amountOn(qint64 total) const
{
    constexpr double most = 0x1p40;
    const double amount = percent ? double(percentOf(total, value)) : value;
    // Clamped before the conversion, as converting a double that is out of range to an integer is
    // undefined. A result of 0 makes toBill give no tip.
    return qint64(std::clamp(amount, 0.0, most));
}

CartTip CartTip::fromBill(const BillTip &tip)
{
    // The tip comes back as a fixed amount even if it was a percentage, so it doesn't follow later
    // changes of the total. The account and the single shares are not carried over.
    CartTip cart{.value = double(tip.amount)};
    for (const BillTip::Share &share : tip.split)
        cart.staff.push_back({share.id, share.name});
    return cart;
}
