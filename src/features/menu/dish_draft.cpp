/*
 * Turns the dish form into a Dish, or into the errors to show at its fields, and words a dish's
 * price and tax. buildDish first has readPricing read groups, prices and stock links; a
 * ValidationException from there ends the build with one problem. Then the field errors are
 * collected together, and only without any does it look at the category and fill in the dish. What
 * the draft leaves unset, such as barcodes or the item code, is kept from the existing dish.
 */
#include "features/menu/dish_draft.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/menu/dish_codes.h"
#include <algorithm>

namespace {

// Text that can't be read counts as 0, which the checks further on treat as no price.
qint64 amountIn(const QString &text)
{
    return parsePaise(text).value_or(0);
}

std::optional<QString> unlessEmpty(const QString &text)
{
    return text.isEmpty() ? std::nullopt : std::optional(text);
}

// Links without a positive quantity are dropped and repeated items merged: 0.5 and 0.25 of one
// item become 0.75.
QList<StockLink> usedLinks(const QList<StockLink> &links)
{
    QList<StockLink> used;
    for (const StockLink &link : links)
        if (link.qty > 0)
            addLinks(used, {link});
    return used;
}

VariantOption optionFrom(const OptionDraft &draft)
{
    return {.id = draft.id, .name = draft.name.trimmed(), .price = amountIn(draft.price), .links = usedLinks(draft.links)};
}

// The readers throw ValidationException with what to correct.
QList<VariantGroup> readVariantGroups(const QList<GroupDraft> &drafts)
{
    QList<VariantGroup> groups;
    for (qsizetype i = 0; i < drafts.size(); ++i) {
        VariantGroup group{.id = drafts[i].id, .name = drafts[i].name.trimmed()};
        for (const OptionDraft &draft : drafts[i].options) {
            const VariantOption option = optionFrom(draft);
            // An untouched row is skipped. The draft's own links are asked, so a row with a link
            // whose quantity is still 0 counts as begun and needs a name.
            if (option.name.isEmpty() && option.price == 0 && draft.links.isEmpty())
                continue;
            if (option.name.isEmpty())
                throw ValidationException(QStringLiteral("Give every option a name."));
            group.options.append(option);
        }
        // Comes before the name check, so a group with no options left is dropped without
        // complaint.
        if (group.options.isEmpty())
            continue;
        // The number counts from 1 over all drafts, dropped ones included, so it matches the
        // group's place in the form.
        if (group.name.isEmpty())
            throw ValidationException(QStringLiteral("Give group %1 a name, like Size.").arg(i + 1));
        groups.append(group);
    }
    return groups;
}

QList<VariantOption> readPriceList(const GroupDraft &priceList)
{
    QList<VariantOption> options;
    for (const OptionDraft &draft : priceList.options) {
        const VariantOption option = optionFrom(draft);
        if (!option.name.isEmpty() || option.price > 0 || !draft.links.isEmpty())
            options.append(option);
    }
    // A second pass, because whether a price needs a name depends on how many rows were kept: a
    // single one may go without.
    for (const VariantOption &option : options) {
        if (option.name.isEmpty() && options.size() > 1)
            throw ValidationException(QStringLiteral("Name every price, like Half or Full."));
        if (option.price <= 0)
            throw ValidationException(option.name.isEmpty() ? QStringLiteral("Enter a price.") : "Enter a price for " + option.name + '.');
    }
    return options;
}

// What the form says about prices, before the field checks. The links are still as typed and may
// repeat an item until buildDish runs them through usedLinks.
struct Pricing {
    qint64 price = 0;
    QList<VariantGroup> groups = {};
    QList<StockLink> links = {};
    // The options of the first group carry the price, so a price of 0 is no error.
    bool isSized = false;
};

Pricing readPricing(const DishDraft &draft)
{
    Pricing pricing{.price = amountIn(draft.price), .groups = readVariantGroups(draft.groups), .links = draft.links};
    // Leaves before the price list is read, so nothing typed there can stop a dish that is priced
    // at billing.
    if (draft.priceAtBilling)
        return pricing;
    if (!draft.usesPriceList) {
        const auto hasPrice = [](const VariantOption &option) { return option.price > 0; };
        // One option without a price is enough to need a dish price. The groups read above have at
        // least one option each, so this can't hold for an empty one.
        pricing.isSized = pricing.price == 0 && !pricing.groups.isEmpty() && std::ranges::all_of(pricing.groups.first().options, hasPrice);
        return pricing;
    }
    const QList<VariantOption> prices = draft.priceList ? readPriceList(*draft.priceList) : QList<VariantOption>();
    // A single price is no choice: it becomes the dish's own price, and its links join those of
    // the dish.
    if (prices.size() == 1) {
        pricing.price = prices.first().price;
        pricing.links += prices.first().links;
    } else if (prices.size() > 1) {
        const QString name = draft.priceList->name.trimmed();
        // Goes in front of the other groups because sizes are read from the first one, as
        // dishPriceLine does.
        pricing.groups.prepend({.id = draft.priceList->id, .name = name.isEmpty() ? QStringLiteral("Portion") : name, .options = prices});
        pricing.price = 0;
        pricing.isSized = true;
    }
    return pricing;
}

std::optional<QString> priceErrorOf(const DishDraft &draft, const Pricing &pricing)
{
    if (pricing.price < 0)
        return QStringLiteral("Enter a valid price");
    // An amount of 0 is accepted only where the price comes from elsewhere: from billing or from
    // the sizes.
    if (pricing.price > 0 || draft.priceAtBilling || pricing.isSized)
        return std::nullopt;
    const auto isNamed = [](const GroupDraft &group) { return !group.name.trimmed().isEmpty(); };
    const auto sizes = std::ranges::find_if(draft.groups, isNamed);          // also while their options have no names
    if (!draft.usesPriceList && sizes != draft.groups.end())
        return "Enter a price, or a price for every " + sizes->name.trimmed() + " option";
    return QStringLiteral("Enter a price");
}

// Nothing when it is no rate.
std::optional<double> rateOf(const DishDraft &draft)
{
    // A chosen rate wins over the typed one. Typed text that is no number reads as 0 and so gives
    // nothing.
    if (draft.rate)
        return draft.rate;
    const double rate = draft.customRate.trimmed().toDouble();
    return rate > 0 && rate <= 100 ? std::optional(rate) : std::nullopt;
}

}

QString newVariantId(const QStringList &taken)
{
    return ShortIds::createUnused([&](const QString &id) { return taken.contains(id); }, 4);
}

// Adds to the list in place, with one entry for each item: an item already there gets the sum.
// Rounding keeps small binary fractions from piling up in it.
void addLinks(QList<StockLink> &links, const QList<StockLink> &more)
{
    for (const StockLink &link : more) {
        const auto same = std::ranges::find(links, link.itemId, &StockLink::itemId);
        if (same == links.end())
            links.append(link);
        else
            same->qty = round3(same->qty + link.qty);
    }
}

DishBuild buildDish(const Menu &menu, const DishDraft &draft, const std::optional<Dish> &existing)
{
    Pricing pricing;
    try {
        pricing = readPricing(draft);
    } catch (const ValidationException &problem) {
        return {.problem = problem.message};
    }

    const QString name = draft.name.simplified(), hsn = draft.hsn.trimmed(), existingId = existing ? existing->id : QString();
    const std::optional<double> rate = rateOf(draft);
    // An unset code in the draft keeps the saved one, while an empty text removes it. Dishes not
    // sold by weight lose theirs either way.
    std::optional<QString> plu = existing ? existing->plu : std::nullopt;
    if (draft.plu)
        plu = unlessEmpty(draft.plu->trimmed());
    if (!draft.byWeight)
        plu.reset();

    // Each check fills its own field and none returns early, so the form can show all these errors
    // at once.
    DishBuild build{.priceError = priceErrorOf(draft, pricing)};
    if (name.isEmpty())
        build.nameError = QStringLiteral("Give the dish a name");
    if (draft.taxOn && !rate)
        build.rateError = QStringLiteral("Enter a rate between 0 and 100");
    if (!hsn.isEmpty() && !Dish::isHsn(hsn))
        build.hsnError = QStringLiteral("An HSN or SAC code is 4 to 8 digits");
    // Barcodes and item codes are checked only when the draft brings them; those kept from the
    // existing dish aren't searched for again.
    if (draft.barcodes)
        build.barcodesError = barcodesProblem(*draft.barcodes, menu, existingId);
    if (draft.plu && plu)
        build.pluError = pluProblem(*plu, menu, existingId);
    // The dish below takes the tax rate out of its optional, which relies on a missing rate having
    // ended here.
    if (build.hasFieldErrors())
        return build;

    const QString categoryId = draft.categoryId.value_or(QString());
    if (!menu.categories.contains(categoryId))
        return {.categoryError = QStringLiteral("Choose a category.")};

    // A dish that stays in its category keeps its place; a new or moved one takes the place that
    // nextDishSort gives.
    const bool staysInPlace = existing && existing->categoryId == categoryId;
    build.dish = Dish{
        .id = existing ? existingId : ShortIds::createUnused([&](const QString &id) { return menu.dishes.contains(id); }),
        .name = name,
        .categoryId = categoryId,
        .barcodes = draft.barcodes ? *draft.barcodes : existing ? existing->barcodes : QStringList(),
        .plu = plu,
        .hsn = unlessEmpty(hsn),
        .image = draft.image,
        .foodType = draft.foodType,
        .stationId = draft.stationId && menu.stations.contains(*draft.stationId) ? draft.stationId : std::nullopt,
        .price = pricing.price,
        .priceAtBilling = draft.priceAtBilling,
        .unit = draft.byWeight ? draft.unit : std::nullopt,
        .active = draft.active,
        .qrHidden = draft.qrHidden,
        .favourite = draft.favourite,
        .tax = draft.taxOn ? std::optional(DishTax{.rate = *rate, .inclusive = draft.inclusive}) : std::nullopt,
        .links = usedLinks(pricing.links),
        .groups = pricing.groups,
        .order = staysInPlace ? existing->order : menu.nextDishSort(categoryId),
    };
    return build;
}

QString dishPriceLine(const Dish &dish, const QString &symbol)
{
    if (dish.priceAtBilling)
        return QStringLiteral("Price at billing");
    const QString each = dish.unit ? " / " + *dish.unit : QString();
    if (!dish.sizedByFirstGroup())
        return formatPaise(dish.price, symbol) + each;
    const QList<VariantOption> &sizes = dish.groups.first().options;
    // Up to three sizes are listed with their prices; from four on only the lowest and highest are
    // shown.
    if (sizes.size() > 3) {
        const auto [lowest, highest] = std::ranges::minmax(sizes, {}, &VariantOption::price);
        return formatPaise(lowest.price, symbol) + " – " + formatPaise(highest.price, symbol) + each;
    }
    QStringList prices;
    for (const VariantOption &size : sizes)
        prices << size.name + ' ' + formatPaise(size.price, symbol) + each;
    return prices.join(QStringLiteral(" · "));
}

std::optional<QString> dishTaxLine(const Dish &dish)
{
    if (!dish.tax)
        return std::nullopt;
    return numberText(dish.tax->rate) + "% " + (dish.tax->inclusive ? "incl." : "+ tax");
}
