#pragma once
// A dish as somebody typed it into a form, and the dish that it makes or what to correct first.
#include "features/menu/menu_models.h"

struct OptionDraft {
    QString id, name = {}, price = {};
    QList<StockLink> links = {};
    bool operator==(const OptionDraft &) const = default;
};

struct GroupDraft {
    QString id, name;
    QList<OptionDraft> options = {};
    bool operator==(const GroupDraft &) const = default;
};
QString newVariantId(const QStringList &taken);   // for a group or an option; `taken` are those of the form

// Each item once: what is taken of one that is there already is added to it.
void addLinks(QList<StockLink> &links, const QList<StockLink> &more);

struct DishDraft {
    QString name, price, hsn = {};
    std::optional<QString> categoryId = {}, stationId = {}, image = {};
    std::optional<FoodType> foodType = {};
    bool active = true, favourite = false, qrHidden = false, priceAtBilling = false;
    bool byWeight = false;
    std::optional<QString> unit = {};             // when by weight
    bool taxOn = false, inclusive = false;        // a tax of its own
    std::optional<double> rate = {};              // nothing: customRate holds
    QString customRate = {};
    QList<StockLink> links = {};
    QList<GroupDraft> groups = {};

    // A form with a list of prices keeps sizes there. In other forms the first group are the sizes if the dish has no price
    // but all of the group's options have.
    bool usesPriceList = false;
    std::optional<GroupDraft> priceList = {};

    std::optional<QStringList> barcodes = {};     // nothing: the form doesn't have them, and the dish keeps its own
    std::optional<QString> plu = {};              // likewise
};

// Either a problem, or errors of fields, or one of the category, or the dish.
struct DishBuild {
    std::optional<QString> problem = {};          // with the groups or the list of prices
    std::optional<QString> nameError = {}, priceError = {}, rateError = {}, hsnError = {}, barcodesError = {}, pluError = {};
    std::optional<QString> categoryError = {};
    std::optional<Dish> dish = {};

    bool hasFieldErrors() const { return nameError || priceError || rateError || hsnError || barcodesError || pluError; }
    bool operator==(const DishBuild &) const = default;
};
DishBuild buildDish(const Menu &menu, const DishDraft &draft, const std::optional<Dish> &existing = {});

// In lists of the menu.
QString dishPriceLine(const Dish &dish, const QString &symbol);   // "Half ₹120 · Full ₹200"
std::optional<QString> dishTaxLine(const Dish &dish);             // "5% incl."
