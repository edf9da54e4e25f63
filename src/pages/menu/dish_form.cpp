/*
 * Holds the edit form of one dish as a draft of plain values and turns that draft into a dish to
 * store. update() opens the draft from the live menu while there is nothing unsaved, then
 * refreshes the rows for groups, options and stock. The methods for groups, options and prices
 * change m_draft by id and then call update(), so the row models follow the draft and not the
 * other way round. maySave(), check() and store() call build() afresh, so what is judged and what
 * is stored come from the same conversion.
 */
#include "pages/menu/dish_form.h"
#include "core/env.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/dish_codes.h"
#include "pages/menu/menu_photo.h"
#include "pages/widgets/choices.h"
#include <algorithm>

TILLORA_QML_TYPE("Tillora.Pages", DishForm)

namespace {

// Rates that the `rate` field can hold itself; valuesOf() sends other ones to customRate.
constexpr std::array usualRates = {5., 12., 18., 28.};

// Zero becomes an empty field, and where a price is read back here value_or(0) makes an empty
// field zero again, so "no price" and 0 are the same to this form.
QString amountText(qint64 paise)
{
    return paise == 0 ? QString() : paiseText(paise);
}

// The form's values use an empty string for "none", while DishDraft uses an empty optional;
// build() crosses over here.
std::optional<QString> unlessEmpty(const QString &text)
{
    return text.isEmpty() ? std::nullopt : std::optional(text);
}

GroupDraft draftOf(const VariantGroup &group)
{
    GroupDraft draft{.id = group.id, .name = group.name};
    for (const VariantOption &option : group.options) {
        draft.options << OptionDraft{.id = option.id, .name = option.name, .price = amountText(option.price)};
        addLinks(draft.options.last().links, option.links);
    }
    return draft;
}

// A null group gives no rows. update() relies on this for a group that was removed while its model
// still exists.
std::vector<OptionRow> rowsOf(const GroupDraft *group, const ById<InventoryItem> &items)
{
    std::vector<OptionRow> rows;
    for (const OptionDraft &option : group ? group->options : QList<OptionDraft>())
        rows.push_back({.id = option.id, .name = option.name, .price = option.price, .stock = stockSummary(option.links, items)});
    return rows;
}

}

void DishForm::start()
{
    m_photo = menuPhotoOf(this, providers(), m_restaurantId);
    connect(&m_stock, &StockLinks::edited, this, [this](const QList<StockLink> &links) {
        m_draft.links = links;
        update();
    });
    // The option is looked up at each edit by its id. A kept pointer would dangle as soon as an
    // option or group is added or removed; if the option is gone by now, the links are dropped.
    connect(&m_optionStock, &StockLinks::edited, this, [this](const QList<StockLink> &links) {
        if (OptionDraft *option = optionWith(m_stockOption))
            option->links = links;
        update();
    });
    followRestaurant();
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
}

void DishForm::update()
{
    // Live data may change while someone is typing. With unsaved edits neither the draft nor
    // m_dish is replaced, so the typed values survive and store() still hands over the dish as it
    // was when they were opened.
    if (m_menu.isReady() && !isUnsaved()) {
        // An id that the menu doesn't have opens nothing: the draft stays as it is and doesn't
        // turn into a new dish.
        if (const Dish *dish = m_menu->dishes.find(m_dishId)) {
            m_dish = *dish;
            open(valuesOf(*dish));
        } else if (m_dishId.isEmpty()) {
            open(newValues());
        }
    }
    std::vector<GroupRow> groups;
    for (const GroupDraft &group : m_draft.groups)
        groups.push_back({.id = group.id, .name = group.name});
    m_groups.show(std::move(groups));
    // Models stay in m_options after their group is removed; groupWith() then returns null and
    // they are shown without rows, so a view still holding one has a valid object.
    for (const auto &[id, options] : m_options)
        options->show(rowsOf(groupWith(id), *m_items));
    m_stock.show(m_draft.links, *m_items);
    const OptionDraft *option = optionWith(m_stockOption);
    m_optionStock.show(option ? option->links : QList<StockLink>(), *m_items);
    // The base class has its turn last, when the row models already match the draft.
    FormOf::update();
}

// The preset category counts only if the menu has it; otherwise the field starts empty. Until the
// restaurant is there, `inclusive` starts as false.
DishValues DishForm::newValues() const
{
    DishValues values;
    values.category = m_menu->categories.contains(m_categoryId) ? m_categoryId : QString();
    values.inclusive = restaurant() && restaurant()->pricesIncludeTax();
    return values;
}

// Starts from newValues() so that what the dish leaves open keeps a useful default: an untaxed
// dish takes `inclusive` from the restaurant, and one not sold by weight keeps "kg" as its unit.
DishValues DishForm::valuesOf(const Dish &dish) const
{
    DishValues values = newValues();
    values.name = dish.name;
    values.image = dish.image.value_or(QString());
    values.food = dish.foodType ? foodTypeCode(*dish.foodType) : QString();
    values.category = dish.categoryId;
    values.station = dish.stationId.value_or(QString());
    values.active = dish.active;
    values.onQrMenu = !dish.qrHidden;
    values.favourite = dish.favourite;
    values.byWeight = dish.unit.has_value();
    values.unit = dish.unit.value_or(values.unit);
    values.priceAtBilling = dish.priceAtBilling;
    values.price = amountText(dish.price);
    if (dish.tax) {
        // The comparison is exact. A rate of 12 gives rate 12 and an empty customRate; 7.5 is not
        // in the list, so rate becomes 0 and customRate gets its text. build() reads them back by
        // the same rule.
        const bool usual = std::ranges::find(usualRates, dish.tax->rate) != usualRates.end();
        values.taxed = true;
        values.inclusive = dish.tax->inclusive;
        values.rate = usual ? dish.tax->rate : 0;
        values.customRate = usual ? QString() : numberText(dish.tax->rate);
    }
    values.hsn = dish.hsn.value_or(QString());
    values.barcodes = dish.barcodes;
    values.plu = dish.plu.value_or(QString());
    addLinks(values.links, dish.links);      // older ones may have an item twice
    for (const VariantGroup &group : dish.groups)
        values.groups << draftOf(group);
    // The group is taken out of `groups`, not copied: its sizes would otherwise stand both in the
    // list of prices and among the variants. Without a price list it stays the first group.
    if (m_hasPriceList && dish.sizedByFirstGroup())
        values.priceList = values.groups.takeFirst();
    return values;
}

// Changes nothing in the form, so it can run for each check. The dish and its problems come back
// together, and m_dish goes along as the dish being edited, empty for a new one.
DishBuild DishForm::build() const
{
    DishDraft draft{.name = m_draft.name, .price = m_draft.price, .hsn = m_draft.hsn, .categoryId = unlessEmpty(m_draft.category),
                    .stationId = unlessEmpty(m_draft.station), .image = unlessEmpty(m_draft.image), .foodType = foodTypeFromCode(m_draft.food),
                    .active = m_draft.active, .favourite = m_draft.favourite, .qrHidden = !m_draft.onQrMenu, .priceAtBilling = m_draft.priceAtBilling,
                    .byWeight = m_draft.byWeight, .unit = m_draft.unit, .taxOn = m_draft.taxed, .inclusive = m_draft.inclusive,
                    .rate = m_draft.rate > 0 ? std::optional(m_draft.rate) : std::nullopt, .customRate = m_draft.customRate, .links = m_draft.links,
                    .groups = m_draft.groups, .usesPriceList = m_hasPriceList, .priceList = m_draft.priceList};
    // Codes typed but not yet added count as well, so saving takes them without addCodes() and
    // check() can complain about them. Where codes can't be edited, these fields of the draft stay
    // unset.
    if (m_hasCodes) {
        draft.barcodes = m_draft.barcodes + typedCodes();
        draft.plu = m_draft.plu;
    }
    return buildDish(*m_menu, draft, m_dish);
}

bool DishForm::write(const QString &field, const QVariant &value)
{
    // Some errors hang on another field: priceAtBilling bears on the price, and the chosen rate
    // decides whether customRate counts. Writing the one therefore also touches the complaint of
    // the other.
    if (field == u"priceAtBilling")
        complain("price");
    if (field == u"rate")
        complain("customRate");
    return FormOf::write(field, value);
}

// What no field can show is said here.
bool DishForm::maySave()
{
    if (!may("menu", "change the menu"))
        return false;
    const DishBuild built = build();
    // One notice at most is shown: a problem of the dish as a whole goes before one of the
    // category.
    std::optional<QString> notice = built.problem ? built.problem : built.categoryError;
    // An untaxed dish hides its HSN field, so check() leaves that error out and it has to be said
    // here, but not before the visible fields are in order.
    if (!notice && !m_draft.taxed && check().isEmpty())
        notice = built.hsnError;
    if (notice)
        showToast(this, *notice, ToastKind::Error);
    // Sent even if the toast was about built.problem, so the category is marked in either case.
    if (built.categoryError)
        emit complained("category");
    return !notice;
}

// The names are those of the properties of DishValues, so an error finds its field.
DishForm::Errors DishForm::check() const
{
    const DishBuild built = build();
    Errors wrong;
    const auto complainOf = [&](const char *field, const std::optional<QString> &error) {
        if (error)
            wrong << std::pair(field, *error);
    };
    complainOf("name", built.nameError);
    complainOf("price", built.priceError);
    complainOf("customRate", built.rateError);
    if (m_draft.taxed)                       // else its field is hidden
        complainOf("hsn", built.hsnError);
    // The barcodes have no field of their own; `code`, where new ones are typed, shows their
    // error, and scan() reads it from there.
    complainOf("code", built.barcodesError);
    complainOf("plu", built.pluError);
    return wrong;
}

// The argument is left unnamed because build() reads m_draft. value() throws when there is no
// dish, so this may run only once the checks have passed.
Task<QVariant> DishForm::store(DishValues)
{
    const Dish dish = build().dish.value();
    const auto data = providers().get<RestaurantDataRepository>();
    // An edit sends the dish as opened along with the new one, and a new dish is sent alone.
    if (m_dish)
        co_await data->change(m_restaurantId, editDish, *m_dish, dish);
    else
        co_await data->change(m_restaurantId, saveDish, dish);
    // After the wait only the local `dish` is read, which lives in the coroutine's frame, and
    // nothing of the form.
    co_return dish.id;
}

void DishForm::stored(const QVariant &result)
{
    showToast(this, m_dish ? QStringLiteral("Dish saved") : QStringLiteral("Dish added"), ToastKind::Success);
    FormOf::stored(result);
}

bool DishForm::mayRemove()
{
    return may("menu", "change the menu");
}

Confirmation DishForm::removal() const
{
    return {.title = "Delete " + m_opened.name + "?", .message = "It disappears from billing. Old bills keep it.", .confirmLabel = "Delete", .danger = true};
}

// The form may be closed while the deletion is under way; the QPointer is null then and the toast
// is left out. After the wait, nothing may go through `this`.
Task<> DishForm::erase()
{
    const QPointer<DishForm> self = this;
    const auto data = providers().get<RestaurantDataRepository>();
    co_await data->change(m_restaurantId, deleteDish, m_dishId);
    if (self)
        showToast(self, QStringLiteral("Dish deleted"), ToastKind::Success);
}

QString DishForm::symbol() const
{
    return currencySymbol(restaurant() ? restaurant()->currencyCode() : QStringLiteral("INR"));
}

QString DishForm::photo() const
{
    return m_draft.image.isEmpty() ? QString() : providers().get<Env>()->photo(m_draft.image);
}

QVariantList DishForm::categories() const
{
    QVariantList all;
    for (const MenuCategory &category : m_menu->sortedCategories())
        all << QVariantMap{{"value", category.id}, {"text", category.name}};
    return all;
}

bool DishForm::mayChooseCategory()
{
    const bool may = !m_menu->categories.isEmpty();
    if (!may)
        showToast(this, QStringLiteral("Add a category first, in the Categories tab."));
    return may;
}

QVariantList DishForm::stations() const
{
    const QString usual = m_menu->stationFor(m_menu->categories.find(m_draft.category)).name;
    // The empty value becomes "no station" in build(), so the dish goes on following its category,
    // even if that one's station changes later.
    QVariantList all{QVariantMap{{"value", QString()}, {"text", "Same as category (" + usual + ')'}}};
    for (const Station &station : m_menu->sortedStations())
        all << QVariantMap{{"value", station.id}, {"text", station.name}};
    return all;
}

QString DishForm::stationName() const
{
    // A station id that the menu no longer has is treated like an empty one: the category's
    // station is named.
    const Station *own = m_menu->stations.find(m_draft.station);
    return (own ? *own : m_menu->stationFor(m_menu->categories.find(m_draft.category))).name;
}

bool DishForm::isCategoryOffQr() const
{
    const MenuCategory *category = m_menu->categories.find(m_draft.category);
    return category && category->qrHidden;
}

// The first group holds the price only while the dish has none itself. With one group and an empty
// price field, value_or(0) gives 0 and this is true; with 120 typed it is false. A price asked for
// at billing rules it out, too.
bool DishForm::isBySize() const
{
    return !m_hasPriceList && !m_draft.priceAtBilling && !m_draft.groups.isEmpty() && parsePaise(m_draft.price).value_or(0) == 0;
}

QString DishForm::stockOption() const
{
    // optionWith() isn't const because its other callers write through the pointer; here it is
    // only read.
    const OptionDraft *option = const_cast<DishForm *>(this)->optionWith(m_stockOption);
    return option ? option->name.trimmed() : QString();
}

// Covers the list of prices as well as the variant groups. The pointer leads into m_draft, so it
// must not be kept past a change of those lists; null means there is no such group.
GroupDraft *DishForm::groupWith(const QString &id)
{
    if (m_draft.priceList && m_draft.priceList->id == id)
        return &*m_draft.priceList;
    const auto found = std::ranges::find(m_draft.groups, id, &GroupDraft::id);
    return found == m_draft.groups.end() ? nullptr : &*found;
}

// Searches by the option's id alone, without its group. That works because newId() keeps new ids
// distinct across the groups and the list of prices.
OptionDraft *DishForm::optionWith(const QString &id)
{
    const auto in = [&](GroupDraft &group) -> OptionDraft * {
        const auto found = std::ranges::find(group.options, id, &OptionDraft::id);
        return found == group.options.end() ? nullptr : &*found;
    };
    OptionDraft *found = m_draft.priceList ? in(*m_draft.priceList) : nullptr;
    for (auto group = m_draft.groups.begin(); !found && group != m_draft.groups.end(); ++group)
        found = in(*group);
    return found;
}

// Knows only the ids already in the draft. Whoever needs several must put each into the draft
// before asking for the next, or the same one could come twice.
QString DishForm::newId() const
{
    QList<GroupDraft> groups = m_draft.groups;
    if (m_draft.priceList)
        groups << *m_draft.priceList;
    QStringList taken;
    for (const GroupDraft &group : groups) {
        taken << group.id;
        for (const OptionDraft &option : group.options)
            taken << option.id;
    }
    return newVariantId(taken);
}

QAbstractItemModel *DishForm::optionsOf(const QString &groupId)
{
    // A reference to the map's slot: operator[] makes a null entry for a new group, and the
    // assignment below fills it, so later calls return the same model.
    RowList<OptionRow> *&options = m_options[groupId];
    if (!options) {
        // The form is its parent. Without one, QML would take ownership of an object returned from
        // an invokable method and could delete it while m_options still points to it.
        options = new RowList<OptionRow>(this);
        options->show(rowsOf(groupWith(groupId), *m_items));
    }
    return options;
}

void DishForm::addGroup()
{
    // Has to be worked out before the group is added, as it asks whether there is none yet. A
    // first group on a dish without a price is named "Size", since it will hold the prices; with
    // 120 as the price it starts without a name.
    const bool holdsPrice = !m_hasPriceList && m_draft.groups.isEmpty() && parsePaise(m_draft.price).value_or(0) == 0;
    m_draft.groups << GroupDraft{.id = newId(), .name = holdsPrice ? QStringLiteral("Size") : QString()};
    m_fresh = m_draft.groups.last().id;
    // A group starts with one blank option, as removeOption() clears away groups without any. The
    // group is already in the draft, so newId() avoids its id.
    m_draft.groups.last().options << OptionDraft{.id = newId(), .name = {}, .price = {}};
    update();
}

void DishForm::addOption(const QString &groupId)
{
    GroupDraft *group = groupWith(groupId);
    if (!group)
        return;
    m_fresh = newId();
    group->options << OptionDraft{.id = m_fresh, .name = {}, .price = {}};
    update();
}

void DishForm::removeGroup(const QString &groupId)
{
    // Looks at the variant groups only; the list of prices ends through removeOption() and
    // useSinglePrice().
    m_draft.groups.removeIf([&](const GroupDraft &group) { return group.id == groupId; });
    update();
}

void DishForm::removeOption(const QString &optionId)
{
    const auto isIt = [&](const OptionDraft &option) { return option.id == optionId; };
    // A list of prices needs two entries: of "Half" and "Full", removing one leaves one, and that
    // becomes the single price. The count of removed options is tested first, so removing a
    // variant's option doesn't touch the list.
    if (m_draft.priceList && m_draft.priceList->options.removeIf(isIt) > 0 && m_draft.priceList->options.size() < 2)
        useSinglePrice();
    for (GroupDraft &group : m_draft.groups)
        group.options.removeIf(isIt);
    m_draft.groups.removeIf([](const GroupDraft &group) { return group.options.isEmpty(); });
    update();
}

// Must be called with a list of prices present. The first option left gives its price to the dish
// and its stock links join the dish's own; its name is lost. If none is left, the price becomes
// empty.
void DishForm::useSinglePrice()
{
    const QList<OptionDraft> left = m_draft.priceList->options;
    m_draft.price = left.isEmpty() ? QString() : left.first().price;
    if (!left.isEmpty())
        addLinks(m_draft.links, left.first().links);
    m_draft.priceList.reset();
}

void DishForm::nameGroup(const QString &groupId, const QString &name)
{
    if (GroupDraft *group = groupWith(groupId))
        group->name = name;
    update();
}

void DishForm::nameOption(const QString &optionId, const QString &name)
{
    if (OptionDraft *option = optionWith(optionId))
        option->name = name;
    update();
}

void DishForm::priceOption(const QString &optionId, const QString &price)
{
    if (OptionDraft *option = optionWith(optionId))
        option->price = price;
    // An option's price has no error name of its own in check(), so the complaint concerned is
    // that of `price`.
    complain("price");
    update();
}

void DishForm::editStock(const QString &optionId)
{
    // Only the id is kept; update() finds the option and shows its links, or an empty list if
    // there is no such option.
    m_stockOption = optionId;
    update();
}

void DishForm::addPrice()
{
    complain("price");
    if (m_draft.priceList)
        return addOption(m_draft.priceList->id);
    // With 120 typed, the list starts with one option at 120 and a blank one, and the single price
    // is cleared. It needs both, or removeOption() would see a list too short to keep. Text that
    // gives no amount leaves the first one blank, too.
    m_draft.priceList = GroupDraft{.id = newId(), .name = QStringLiteral("Portion")};
    m_fresh = newId();
    m_draft.priceList->options << OptionDraft{.id = m_fresh, .name = {}, .price = amountText(parsePaise(m_draft.price).value_or(0))};
    m_draft.priceList->options << OptionDraft{.id = newId(), .name = {}, .price = {}};
    m_draft.price.clear();
    update();
}

// Codes are compared in their normal form, against those added and those earlier in the same text,
// so one typed twice counts once. They are returned as typed, not in that form.
QStringList DishForm::typedCodes() const
{
    QStringList codes;
    for (const QString &code : splitBarcodes(m_draft.code)) {
        const auto isSame = [&](const QString &other) { return normalCode(other) == normalCode(code); };
        if (std::ranges::none_of(m_draft.barcodes, isSame) && std::ranges::none_of(codes, isSame))
            codes << code;
    }
    return codes;
}

void DishForm::addCodes()
{
    const QStringList codes = typedCodes();
    if (codes.isEmpty()) {
        // Nothing new has two causes: a blank field, which is no error, or codes that the dish
        // already has.
        const bool typed = !m_draft.code.trimmed().isEmpty();
        m_draft.code.clear();
        complain("code", typed ? QStringLiteral("Already added.") : QString());
        return;
    }
    // All or nothing: if one of the codes is a problem, none is added and the text stays to be
    // corrected.
    const auto problem = barcodesProblem(m_draft.barcodes + codes, *m_menu, m_dishId);
    if (!problem) {
        m_draft.barcodes += codes;
        m_draft.code.clear();
    }
    complain("code", problem.value_or(QString()));
}

void DishForm::scan(const QString &code)
{
    if (!m_hasCodes)
        return showToast(this, QStringLiteral("Barcodes are added to dishes on a phone or tablet."), ToastKind::Info);
    // The scanned code takes the field's place so that addCodes() sees it alone; what was typed
    // goes back once the code is added.
    const QString typed = std::exchange(m_draft.code, code);
    addCodes();
    // addCodes() returns nothing, so its outcome is read from the error it left at `code`; empty
    // means that the code was added.
    if (const QString problem = property("errors").toMap().value("code").toString(); !problem.isEmpty())
        return showToast(this, code + ": " + problem, ToastKind::Error);
    set("code", typed);
    showToast(this, "Barcode " + code + " added", ToastKind::Success);
}

void DishForm::removeCode(const QString &code)
{
    // Compares the exact text, not the normal form, so the code must be given as it stands in the
    // list.
    m_draft.barcodes.removeAll(code);
    complain("code");
}

QString DishForm::kindOf(const QString &code) const
{
    return barcodeKind(code);
}

#include "moc_dish_form.cpp"
