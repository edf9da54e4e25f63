/*
 * Lets the user look through an imported menu row by row before anything is written. start() takes
 * the rows over as m_items; update() compares them with the current menu into m_checks, and
 * showRows() turns the checks into the visible, filtered list. Ticks, filters and rates just
 * redraw, while an edit runs update() again. Both lists are used in step: one place means the same
 * dish in each. add() asks, writes the ticked rows in one change and leaves a summary in m_done,
 * after which leave() reports success.
 */
#include "pages/menu_import/menu_review_controller.h"
#include "core/money/money.h"
#include "core/network/api_client.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/menu_import/import_item_form.h"
#include "pages/widgets/tint.h"
#include <algorithm>

namespace {

// "Starters, Soups, Breads…"
QString firstOf(const QStringList &names, qsizetype most, const QString &separator)
{
    // The dots appear only if something was cut: five names with a limit of 4 give four names and
    // "…", while four names are shown whole.
    return names.first(std::min(most, names.size())).join(separator) + (names.size() > most ? "…" : "");
}

std::pair<QString, Tint::Kind> markOf(const ReviewCheck &check)
{
    switch (check.state) {
    case ReviewState::Added: return {"New", Tint::Success};
    case ReviewState::Updated: return {"Update", Tint::Success};
    case ReviewState::Same: return {"Already in menu", Tint::Neutral};
    case ReviewState::Repeat: return {"Repeat", Tint::Warning};
    case ReviewState::Elsewhere: return {"In " + check.elsewhere.value_or(QStringLiteral("menu")), Tint::Warning};
    case ReviewState::NoPrice: break;
    }
    return {"No price", Tint::Danger};
}

}

void MenuReviewController::start()
{
    m_found = m_given.value<FoundMenu>();
    // The id is the place at the start and stays with the item. After a removal the two can
    // differ, so an id has to be searched for and not used as an index.
    for (const ImportRow &row : m_found.rows)
        m_items.append({.id = int(m_items.size()), .row = row});
    followRestaurant();
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    update();
}

void MenuReviewController::update()
{
    // Chosen once, when the menu is first ready; a later change of the menu must not overwrite the
    // rate the user has set.
    if (!m_hasRate && m_menu.isReady())
        chooseUsualRate();
    QList<ImportRow> rows;
    for (const Item &item : m_items)
        rows << item.row;
    // The rest relies on one check per row in the same order, as m_checks[place] and
    // m_items[place] are read together. Whatever removes or alters rows has to come back through
    // here.
    m_checks = reviewImport(*m_menu, rows);
    showRows();
}

void MenuReviewController::showRows()
{
    // Gathered from all checks before filtering, so a heading is marked new even if the row that
    // carries the flag is filtered out.
    QSet<QString> newOnes;
    for (const ReviewCheck &check : m_checks)
        if (check.newCategory)
            newOnes.insert(check.row.category);
    std::vector<ReviewRow> shown;
    QString category;
    for (qsizetype place = 0; place < m_checks.size(); ++place) {
        if (!passes(place))
            continue;
        ReviewRow row = rowOf(place);
        const QString own = m_checks[place].row.category;
        // Only the first row of each run carries the heading: Starters, Starters, Breads, Starters
        // puts it on rows 1, 3 and 4. The test for empty() covers a first row without a category,
        // which equals the blank start value.
        if (shown.empty() || own != category) {
            row.category = category = own;
            row.newCategory = newOnes.contains(own);
        }
        shown.push_back(row);
    }
    m_rows.show(std::move(shown));
    emit changed();
}

ReviewRow MenuReviewController::rowOf(qsizetype place) const
{
    const ReviewCheck &check = m_checks[place];
    const ImportRow &row = check.row;
    const auto [mark, tone] = markOf(check);
    const QString price = row.hasPrice() ? priceText(row.sizes.size() > 1 ? row.sizes : QList<ImportSize>{{{}, row.price}}) : QStringLiteral("No price");
    QStringList notes;
    if (row.unsure)
        notes << "Hard to read, please check";
    if (row.printedAs)
        notes << "Printed as \"" + *row.printedAs + '"';
    ReviewRow shown;
    shown.id = m_items[place].id;
    shown.name = row.name;
    shown.price = check.state == ReviewState::Updated ? "Now " + priceText(currentPrices(*check.dish)) + " → " + price : price;
    shown.hasPrice = row.hasPrice();
    shown.note = notes.join(QStringLiteral(" · "));
    shown.unsure = row.unsure;
    shown.foodType = row.foodType ? foodTypeCode(*row.foodType) : QString();
    shown.mark = mark;
    shown.tone = tone;
    shown.ticked = isTicked(place);
    // A repeat is struck out only while it is left out; ticking it takes the line away.
    shown.struck = !shown.ticked && check.state == ReviewState::Repeat;
    return shown;
}

QString MenuReviewController::priceText(const QList<ImportSize> &sizes) const
{
    QStringList parts;
    for (const ImportSize &size : sizes)
        parts << (size.label.isEmpty() ? QString() : size.label + ' ') + money(size.price);
    return parts.join(QStringLiteral(" · "));
}

bool MenuReviewController::isTicked(qsizetype place) const
{
    const ReviewState state = m_checks[place].state;
    // The user's own choice wins over the default, which ticks new and changed dishes. A row
    // without a price counts as unticked whatever was chosen, so addTicked() passes it by.
    return m_items[place].ticked.value_or(state == ReviewState::Added || state == ReviewState::Updated) && m_checks[place].row.hasPrice();
}

bool MenuReviewController::needsCheck(const ReviewCheck &check) const
{
    return check.row.unsure || check.state == ReviewState::Repeat || check.state == ReviewState::Elsewhere || check.state == ReviewState::NoPrice;
}

bool MenuReviewController::passes(qsizetype place) const
{
    return m_filter == Filter::All || (m_filter == Filter::ToCheck ? needsCheck(m_checks[place]) : !isTicked(place));
}

qsizetype MenuReviewController::tickedCount() const
{
    qsizetype count = 0;
    for (qsizetype place = 0; place < m_checks.size(); ++place)
        count += isTicked(place);
    return count;
}

qsizetype MenuReviewController::countOf(ReviewState state) const
{
    return std::ranges::count(m_checks, state, &ReviewCheck::state);
}

qsizetype MenuReviewController::toCheckCount() const
{
    return std::ranges::count_if(m_checks, [this](const ReviewCheck &check) { return needsCheck(check); });
}

QString MenuReviewController::summary() const
{
    return "We found " + counted(m_checks.size(), "item", "items");
}

QString MenuReviewController::source() const
{
    QStringList parts{m_found.source};
    const auto add = [&](ReviewState state, const char *what) {
        if (const qsizetype count = countOf(state); count > 0)
            parts << QString::number(count) + ' ' + what;
    };
    add(ReviewState::Added, "new");
    add(ReviewState::Updated, "to update");
    add(ReviewState::Same, "already in your menu");
    return parts.join(QStringLiteral(" · "));
}

QVariantList MenuReviewController::notes() const
{
    QVariantList notes;
    const auto add = [&notes](const QString &text, bool warns) { notes << QVariantMap{{"text", text}, {"warns", warns}}; };
    if (const qsizetype count = toCheckCount(); count > 0)
        add(counted(count, "item needs", "items need") + " a quick look: tap one to fix its name or price.", true);
    const MenuScan scan = m_found.scan.value_or(MenuScan());
    // Entry 0 is told as Photo 1. Rows that came without a scan have no qualities to go through,
    // so nothing is said about photos.
    for (qsizetype i = 0; i < scan.qualities.size(); ++i) {
        const PhotoQuality quality = scan.qualities[i];
        const QString photo = "Photo " + QString::number(i + 1);
        if (quality == PhotoQuality::Repeat)
            add(photo + " was the same page as another one.", false);
        else if (quality != PhotoQuality::Ok)
            add(photo + ": " + photoQualityLabel(quality).toLower() + ". Some items on it may be missing. " + photoQualityAdvice(quality), true);
    }
    if (const qsizetype count = m_found.skipped.size(); count > 0)
        add(counted(count, "row was", "rows were") + " skipped: " + firstOf(m_found.skipped, 3, QStringLiteral("; ")), true);
    if (restaurant() && pricesIncludeTax() != restaurant()->pricesIncludeTax())
        add(QString("Your menu says ") + (pricesIncludeTax() ? "prices include GST" : "GST is extra") + ". New dishes are added that way; dishes you had keep their own setting.", false);
    return notes;
}

// As the menu says, else as the restaurant has it.
bool MenuReviewController::pricesIncludeTax() const
{
    // A scan that says neither needs the restaurant to be there; notes() and addTicked() test for
    // it before they call this.
    const QString printed = m_found.scan.value_or(MenuScan()).gst;
    return printed == u"included" || (printed != u"extra" && restaurant()->pricesIncludeTax());
}

// What most dishes have; the first of them where several are as usual.
void MenuReviewController::chooseUsualRate()
{
    m_hasRate = true;
    QList<std::pair<double, int>> counts;
    for (const Dish &dish : m_menu->dishes) {
        if (!dish.tax)
            continue;
        const auto known = std::ranges::find(counts, dish.tax->rate, &std::pair<double, int>::first);
        if (known == counts.end())
            counts.append({dish.tax->rate, 1});
        else
            ++known->second;
    }
    // A tie goes to the rate met first, as max_element returns the first of equals: dishes at 5,
    // 18, 18 and 5 count two each and give 5.
    if (!counts.isEmpty())
        m_usualRate = std::ranges::max_element(counts, {}, &std::pair<double, int>::second)->first;
    else if (restaurant() && restaurant()->taxEnabled())
        m_usualRate = 5;
    // A menu that says it is untaxed starts on No GST, but m_usualRate is kept so that rates() can
    // still offer it.
    m_rate = m_found.isUntaxed ? std::nullopt : m_usualRate;
}

bool MenuReviewController::asksForRate() const
{
    // One row with its own rate is enough to drop the question; addTicked() then passes no common
    // rate.
    return restaurant() && restaurant()->taxEnabled() && std::ranges::none_of(m_items, [](const Item &item) { return item.row.tax.has_value(); });
}

QVariantList MenuReviewController::rates() const
{
    if (!asksForRate())
        return {};
    QList<double> all{5, 12, 18, 28};
    // A usual rate outside the fixed four is added and then sorted in: 3 gives 3, 5, 12, 18, 28.
    if (m_usualRate && !all.contains(*m_usualRate))
        all << *m_usualRate;
    std::ranges::sort(all);
    // -1 stands for no rate, as the choices are plain numbers; setRate() turns anything below zero
    // back into none.
    QVariantList choices{QVariantMap{{"value", -1.0}, {"text", "No GST"}}};
    for (const double rate : all)
        choices << QVariantMap{{"value", rate}, {"text", numberText(rate) + '%'}};
    return choices;
}

void MenuReviewController::setRate(double rate)
{
    m_rate = rate < 0 ? std::nullopt : std::optional(rate);
    emit changed();
}

QVariantList MenuReviewController::filters() const
{
    const auto filter = [](Filter value, const char *text, qsizetype count) {
        return QVariantMap{{"value", int(value)}, {"text", QString(text) + ' ' + QString::number(count)}};
    };
    return {filter(Filter::All, "All", m_checks.size()), filter(Filter::ToCheck, "To check", toCheckCount()), filter(Filter::Off, "Not adding", m_checks.size() - tickedCount())};
}

void MenuReviewController::setFilter(int filter)
{
    // Takes a number handed out by filters(). The checks don't depend on the filter, so redrawing
    // is enough.
    m_filter = Filter(filter);
    showRows();
}

QString MenuReviewController::emptyText() const
{
    if (!m_rows.rows().empty())
        return {};
    return m_filter == Filter::ToCheck ? QStringLiteral("Nothing to check. Everything looks fine.") : QStringLiteral("Every item will be added.");
}

QString MenuReviewController::addLabel() const
{
    const qsizetype count = tickedCount();
    return m_adding ? QStringLiteral("Adding…") : count > 0 ? "Add " + counted(count, "item", "items") : QStringLiteral("Tick the items to add");
}

void MenuReviewController::toggle(int rowId)
{
    const qsizetype place = std::ranges::find(m_items, rowId, &Item::id) - m_items.begin();
    if (place == m_items.size())
        return;
    // A row without a price can't be ticked, so the tap opens the form where it can get one.
    if (!m_checks[place].row.hasPrice())
        return edit(rowId);
    // Flips what is shown, not what was stored: the first tap on a new dish stores false, as it
    // was ticked by default.
    m_items[place].ticked = !isTicked(place);
    showRows();
}

void MenuReviewController::toggleAll()
{
    const bool ticks = !allTicked();
    for (Item &item : m_items)
        item.ticked = ticks;
    showRows();
}

QStringList MenuReviewController::categoryNames() const
{
    QSet<QString> names;
    for (const MenuCategory &category : m_menu->categories)
        names.insert(category.name);
    for (const Item &item : m_items)
        names.insert(item.row.category);
    QStringList sorted = names.values();
    sorted.sort();
    return sorted;
}

void MenuReviewController::edit(int rowId)
{
    launch(editItem(this, rowId));
}

Task<> MenuReviewController::editItem(QPointer<MenuReviewController> self, int rowId)
{
    const qsizetype place = std::ranges::find(self->m_items, rowId, &Item::id) - self->m_items.begin();
    if (place == self->m_items.size())
        co_return;
    // A copy, since update() may replace m_checks while the dialog is open.
    const ReviewCheck check = self->m_checks[place];
    const QString current = check.dish ? self->priceText(currentPrices(*check.dish)) : QString(), symbol = currencySymbol(self->restaurant() ? self->restaurant()->currencyCode() : "INR");
    const bool adds = self->isTicked(place) || !check.row.hasPrice();      // who gives it a price wants it
    const auto edited = co_await askForm<ImportItemEdit>(self, "ImportItemDialog", new ImportItemForm(check, current, self->categoryNames(), adds, symbol));
    if (!edited || !self)
        co_return;
    // Searched again, as the items may have changed during the wait and the earlier place may no
    // longer fit.
    const auto item = std::ranges::find(self->m_items, rowId, &Item::id);
    if (item == self->m_items.end())
        co_return;
    if (edited->remove) {
        self->m_items.erase(item);
    } else {
        item->row = edited->row;
        item->ticked = edited->adds;
    }
    // All rows are compared again, because a new name or a removal can change what counts as a
    // repeat elsewhere.
    self->update();
}

void MenuReviewController::add()
{
    if (canAdd() && may("menu", "change the menu"))
        launch(addTicked(this));
}

Task<> MenuReviewController::addTicked(QPointer<MenuReviewController> self)
{
    // Rows and categories are gathered before the question, so what is written is what the user
    // agreed to, even if the menu changes meanwhile.
    QList<ImportRow> rows;
    qsizetype updates = 0;
    for (qsizetype place = 0; place < self->m_checks.size(); ++place) {
        if (!self->isTicked(place))
            continue;
        rows << self->m_checks[place].row;
        updates += self->m_checks[place].state == ReviewState::Updated;
    }
    const QStringList categories = newCategories(*self->m_menu, rows);
    QStringList parts;
    // Ten ticked rows with 3 updates among them read "7 new items, 3 items updated".
    if (rows.size() > updates)
        parts << counted(rows.size() - updates, "new item", "new items");
    if (updates > 0)
        parts << counted(updates, "item", "items") + " updated";
    if (!categories.isEmpty())
        parts << counted(categories.size(), "new category", "new categories") + " (" + firstOf(categories, 4, QStringLiteral(", ")) + ')';
    const Confirmation question{.title = "Add to your menu?", .message = parts.join(QStringLiteral(", ")), .confirmLabel = "Add to menu"};
    // While the question was open the page may have closed, another add may have begun, or the
    // restaurant may have gone; the code below dereferences it.
    if (!co_await askToConfirm(self, question) || !self || self->m_adding || !self->restaurant())
        co_return;

    const auto busy = during(self, &MenuReviewController::m_adding);
    const Restaurant restaurant = *self->restaurant();
    const std::optional<double> rate = self->asksForRate() ? self->m_rate : std::nullopt;
    // Copied out now, because the scan is closed after the write even when the page no longer
    // exists.
    const std::optional<MenuScan> scan = self->m_found.scan;
    const MenuScans scans{self->providers().get<ApiClient>(), restaurant.id};
    const auto data = self->providers().get<RestaurantDataRepository>();
    const MenuImportPlan plan = co_await data->change(restaurant.id, applyMenuImport, rows, self->pricesIncludeTax(), rate);
    // Comes before the test of self, so leaving during the write still closes the scan. If the
    // write throws, this is not reached and the scan is not closed here.
    if (scan)
        ::launch("menu scan", closeMenuScan(scans, scan->id));
    if (!self)
        co_return;

    QVariantList facts;
    const auto fact = [&facts](const QString &label, const QString &value, bool warns = false) { facts << QVariantMap{{"label", label}, {"value", value}, {"warns", warns}}; };
    if (plan.addedDishes > 0)
        fact("New items", QString::number(plan.addedDishes));
    if (plan.updatedDishes > 0)
        fact("Prices updated", QString::number(plan.updatedDishes));
    if (!categories.isEmpty())
        fact(categories.size() == 1 ? "New category" : "New categories",
             categories.first(std::min<qsizetype>(3, categories.size())).join(QStringLiteral(", ")) + (categories.size() > 3 ? " +" + QString::number(categories.size() - 3) : QString()));
    if (const qsizetype leftOut = self->m_items.size() - rows.size(); leftOut > 0)
        fact("Left out", QString::number(leftOut), true);
    const qsizetype all = plan.addedDishes + plan.updatedDishes;
    // The number covers both kinds if anything is new: 7 added and 3 updated read "10 items
    // added", with the facts giving the split. A valid m_done is also what leave() looks at.
    self->m_done = QVariantMap{{"title", plan.addedDishes > 0 ? counted(all, "item added", "items added") : counted(all, "price updated", "prices updated")}, {"facts", facts}};
    emit self->changed();
}

void MenuReviewController::leave()
{
    // While adding, no question is asked: the write works on its own copies and finishes without
    // the page.
    if (m_done.isValid())
        emit left(true);
    else if (m_adding)
        emit left(false);                             // it goes on
    else
        launch(askToLeave(this));
}

Task<> MenuReviewController::askToLeave(QPointer<MenuReviewController> self)
{
    // Leaving doesn't close the scan the way addTicked() does, hence the different message where
    // there is one.
    const Confirmation question{.title = "Leave without importing?",
                                .message = self->m_found.scan ? "Nothing is added to your menu. Your scan stays under Menu → Import for 7 days."
                                                              : "Nothing is added to your menu, and your changes here are lost.",
                                .confirmLabel = "Leave", .danger = true};
    if (co_await askToConfirm(self, question) && self)
        emit self->left(false);
}

TILLORA_QML_TYPE("Tillora.Pages", MenuReviewController)
#include "moc_menu_review_controller.cpp"
