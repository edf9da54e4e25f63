/*
 * Checks, stores and describes the offers, discounts and charges of a restaurant. What a form
 * holds goes through withoutHidden first, which drops what its type doesn't use, and then through
 * problemsOf, which relies on the trimmed name. changedRule merges an edit into the rule as
 * storedRule finds it, and rulePatch makes the settings patch of the result. The other functions
 * put a rule into words.
 */
#include "features/offers/offer_forms.h"
#include "core/money/money.h"
#include "features/menu/menu_models.h"
#include "features/menu/menu_patch.h"
#include "features/settings/settings_patch.h"
#include <algorithm>
#include <array>

namespace {

// The other two types give units free: problemsOf asks for no amount there, but problemOf asks for
// dishes.
bool hasValue(OfferType type)
{
    return type != OfferType::BuyXGetY && type != OfferType::FreeItem;
}

QString problemOfValue(Amount amount, double value)
{
    if (value <= 0)
        return QStringLiteral("Enter an amount");
    return amount == Amount::Percent && value > 100 ? QStringLiteral("A percentage can be at most 100") : QString();
}

// The settings hold texts up to a certain length.
bool isTooLong(const JsonObject &rule)
{
    // Any problem with this trial patch counts as too long; the id only fills the path.
    return settingsPatchProblem(rulePatch(RuleKind::Offer, QStringLiteral("a"), rule)).has_value();
}

RuleProblems problemOf(const Offer &offer)
{
    const auto at = [](const char *field, const char *problem) { return RuleProblems{.name = {}, .value = {}, .rest = problem, .field = field}; };
    // The first check that fails is the one shown. An item discount passes without dishes, as it
    // is then for every dish.
    if (offer.type == OfferType::ComboPrice && offer.items.size() < 2)
        return at("items", "Choose at least two dishes for the combo.");
    if (!hasValue(offer.type) && offer.items.empty())
        return at("items", "Choose the dishes this offer is for.");
    if (offer.orderTypes.empty())
        return at("orderTypes", "Choose at least one order type.");
    if (offer.days.empty())
        return at("days", "Choose at least one day.");
    return isTooLong(offer.toJson()) ? at("items", "Choose fewer dishes.") : RuleProblems();
}

QString over(double minBill, const QString &symbol)
{
    return minBill > 0 ? " over " + formatAmount(Amount::Fixed, symbol, minBill) : QString();
}

}

QString ruleNoun(RuleKind kind)
{
    // The names follow the order of RuleKind, as do the prefixes in rulePatch: a change to the
    // enum has to be made in both.
    return std::array{QStringLiteral("Offer"), QStringLiteral("Discount"), QStringLiteral("Charge")}[size_t(kind)];
}

JsonObject rulePatch(RuleKind kind, const QString &id, const std::optional<JsonObject> &rule)
{
    const std::string path = std::array{"of.", "dc.", "ch."}[size_t(kind)] + id.toStdString();
    // The rule is stored as one JSON text under a path such as "ch.x1"; null in its place deletes
    // it.
    return {{path, rule ? Json(jsonText(QString::fromStdString(writeJson(*rule)))) : Json()}};
}

std::optional<JsonObject> storedRule(const JsonObject &settings, RuleKind kind, const QString &id)
{
    const OfferBook book = OfferBook::fromSettings(settings);
    const auto find = [&id](const auto &rules) {
        // The rule found is written out again by its own toJson, as edited rules are. There is
        // none if no rule has the id, for example after somebody deleted it.
        const auto found = std::ranges::find(rules, id, [](const auto &rule) { return rule.id; });
        return found == rules.end() ? std::nullopt : std::optional(found->toJson());
    };
    return kind == RuleKind::Offer ? find(book.offers) : find(kind == RuleKind::Charge ? book.charges : book.discounts);
}

JsonObject changedRule(const JsonObject &stored, const JsonObject &before, const JsonObject &after)
{
    // A change to any of these keys takes all eight from `after`; otherwise all come from
    // `stored`. If somebody has stored a `v` of 20 meanwhile, an edit of the name alone keeps it,
    // but an edit of `a` brings its own `v` along, so the two never mix.
    static constexpr std::array deal{"t", "a", "v", "mb", "bq", "gq", "i", "g"};
    const auto isChanged = [&](const char *key) {
        const Json *was = before.if_contains(key), *is = after.if_contains(key);
        // With at least one of them missing, the pointers differ only if the other is there.
        return was && is ? *was != *is : was != is;
    };
    const JsonObject &giving = std::ranges::any_of(deal, isChanged) ? after : stored;
    JsonObject rule = changedRecord(stored, before, after);
    for (const char *key : deal) {
        // Erased first, so that a key missing from the chosen side goes away instead of staying
        // from changedRecord.
        rule.stable_erase(key);
        if (const Json *value = giving.if_contains(key))
            rule[key] = *value;
    }
    return rule;
}

double ruleNumber(const QString &text)
{
    // Reads numbers as in the C locale, so "1,000" gives 0 too, which problemOfValue then refuses.
    return text.toDouble();
}

QString ruleNumberText(double number)
{
    return number == 0 ? QString() : numberText(number);
}

// A minimum that its form doesn't show would silently keep the offer off smaller bills.
Offer withoutHidden(Offer offer)
{
    offer.name = offer.name.trimmed();
    if (offer.type == OfferType::BillDiscount)
        offer.items.clear();
    if (offer.type != OfferType::BuyXGetY)
        offer.gets.clear();
    // A combo's value is a price: if a percentage were left over from another type, 250 would be
    // refused as more than 100.
    if (offer.type == OfferType::ComboPrice)
        offer.amount = Amount::Fixed;
    if (offer.type != OfferType::BillDiscount && offer.type != OfferType::FreeItem)
        offer.minBill = 0;
    if (offer.audience != Audience::Visits)
        offer.minVisits = 1;
    return offer;
}

Adjustment withoutHidden(Adjustment preset)
{
    preset.name = preset.name.trimmed();
    // autoAdjusts reads the order types of automatic charges only, so for others they would mean
    // nothing.
    if (!preset.automatic)
        preset.orderTypes.clear();
    return preset;
}

RuleProblems problemsOf(const Offer &offer)
{
    const RuleProblems wrong{.name = offer.name.isEmpty() ? QStringLiteral("Give the offer a name") : QString(),
                             .value = hasValue(offer.type) ? problemOfValue(offer.amount, offer.value) : QString()};
    return wrong == RuleProblems() ? problemOf(offer) : wrong;
}

RuleProblems problemsOf(const Adjustment &preset, RuleKind kind)
{
    RuleProblems wrong{.name = preset.name.isEmpty() ? "Give the " + ruleNoun(kind).toLower() + " a name" : QString(),
                       .value = problemOfValue(preset.amount, preset.value)};
    // Without order types, an automatic charge would never be added by autoAdjusts.
    if (wrong == RuleProblems() && kind == RuleKind::Charge && preset.automatic && preset.orderTypes.empty())
        wrong = {.rest = QStringLiteral("Choose the order types to add it to."), .field = QStringLiteral("orderTypes")};
    return wrong;
}

QString dealLine(const Offer &offer, const QString &symbol)
{
    const QString value = formatAmount(offer.amount, symbol, offer.value);
    switch (offer.type) {
    case OfferType::BillDiscount: return value + " off the bill" + over(offer.minBill, symbol);
    case OfferType::ItemDiscount: return value + " off items";
    case OfferType::BuyXGetY: return QStringLiteral("Buy %1, get %2 free").arg(offer.buyQty).arg(offer.getQty);
    case OfferType::ComboPrice: return "Combo for " + formatAmount(Amount::Fixed, symbol, offer.value);
    case OfferType::FreeItem: return "Free item" + over(offer.minBill, symbol);
    }
    return {};
}

QString dishesLabel(const DishIds &dishes, const Menu &menu)
{
    // Looked up in an empty menu, each dish would be called deleted, so there the number stands
    // in.
    if (dishes.size() > 2 || menu.dishes.isEmpty())          // it may not be loaded yet
        return dishes.empty() ? QString() : QString::number(dishes.size()) + " dishes";
    QStringList names;
    for (const QString &id : dishes) {
        const Dish *dish = menu.dishes.find(id);
        names << (dish ? dish->name : QStringLiteral("Deleted dish"));
    }
    return names.join(QStringLiteral(", "));
}

QString dishesLine(const Offer &offer, const Menu &menu)
{
    const QString items = dishesLabel(offer.items, menu), gets = dishesLabel(offer.gets, menu);
    // As in itemDiscountOff, no chosen dishes means every dish.
    if (offer.type == OfferType::ItemDiscount && items.isEmpty())
        return QStringLiteral("Every dish");
    return gets.isEmpty() ? items : items + ", get " + gets;
}

QString whenLine(const Offer &offer)
{
    return orderTypesLabel(offer.orderTypes) + " · " + daysLabel(offer.days);
}

QString whenLine(const Adjustment &preset, RuleKind kind)
{
    return kind == RuleKind::Charge && preset.automatic ? "Added automatically · " + orderTypesLabel(preset.orderTypes) : QStringLiteral("Added by the cashier when needed");
}

QString valueHelp(Amount amount, RuleKind kind, const QString &symbol)
{
    const bool isCharge = kind == RuleKind::Charge;
    if (amount == Amount::Fixed)
        return isCharge ? QStringLiteral("The same amount on every bill it is added to.") : QStringLiteral("The same amount off every bill it is applied to.");
    return isCharge ? "Worked out on the bill total, e.g. 5% of " + symbol + "1,000 is " + symbol + "50."
                    : "Taken off the bill total, e.g. 10% of " + symbol + "1,000 is " + symbol + "100.";
}

QString visitsHelp(qint64 earlierVisits)
{
    // The limit counts earlier bills, so 1 is already reached at the second.
    return (earlierVisits == 1 ? QStringLiteral("From their second bill on.") : QStringLiteral("Once they have %1 earlier bills.").arg(earlierVisits))
         + " Visits are counted while loyalty is on.";
}
