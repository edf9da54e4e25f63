/*
 * Turns the live menu, the chosen category and the search text into category rows and dish tiles.
 * A change of the menu runs showMenu(), which rebuilds the rows and two caches, m_inOrder and
 * m_byName; wanted() then picks the dishes and showDishes() hands them to the tiles. A new
 * category or search goes through turnTo(), which leaves rows and caches alone and only picks
 * again. open() has to come first, as menu() dereferences m_menu.
 */
#include "pages/counter/counter_menu.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/inventory_item.h"
#include "features/data/live_records.h"
#include "features/menu/dish_codes.h"
#include "features/menu/dish_search.h"
#include "features/selling/bill_flow.h"
#include "pages/shell/user_interface.h"
#include <algorithm>

void CounterMenu::open(Providers &providers, const QString &restaurantId)
{
    m_isTouch = providers.get<UserInterface>()->isTouch();
    m_menu = menuProvider(providers, restaurantId);
    m_stock = inventoryProvider(providers, restaurantId);
    m_tiles.showPhotosFrom(providers.get<Env>());
    connect(m_menu.get(), &LiveBase::changed, this, &CounterMenu::showMenu);
    connect(m_stock.get(), &LiveBase::changed, this, [this] { m_tiles.showStock(m_stock->valueOr({})); });
    // The connections tell only of later changes, so what the providers hold already is shown by
    // hand, here and in the next call.
    m_tiles.showStock(m_stock->valueOr({}));
    showMenu();
}

void CounterMenu::showBill(const BillFlow &flow)
{
    m_tiles.showCart(flow.cart().lines, currencySymbol(flow.restaurant().currencyCode()));
}

void CounterMenu::showMenu()
{
    std::vector<CategoryRow> rows{{all, QStringLiteral("All"), menu().dishes.size()}};
    // The row is there only while some dish is a favourite. When the last one is unmarked with
    // this category chosen, the row goes and the view falls back to all below.
    if (const auto count = std::ranges::count_if(menu().dishes, &Dish::favourite))
        rows.push_back({favourites, QStringLiteral("Favourites"), count});
    m_inOrder.clear();
    for (const MenuCategory &category : menu().sortedCategories()) {
        const QList<Dish> dishes = menu().dishesIn(category.id);
        rows.push_back({category.id, category.name, dishes.size()});
        m_inOrder += dishes;
    }
    // Dishes without a category get no row of their own; they come last under "All".
    m_inOrder += menu().uncategorised();
    m_byName.clear();
    for (const Dish &dish : menu().dishes)
        m_byName.emplace_back(dish.name.toLower(), dish);
    std::ranges::sort(m_byName, {}, &NamedDish::first);
    // Looked up before the rows are moved into the model, as nothing can be relied on in them
    // after that.
    const bool isThere = std::ranges::find(rows, m_category, &CategoryRow::id) != rows.end();
    m_categories.show(std::move(rows));
    if (isThere)
        showDishes();
    else
        pick(all);                           // somebody has deleted it
}

QList<Dish> CounterMenu::wanted() const
{
    const QString query = m_search.trimmed().toLower();
    if (query.isEmpty() && m_category != favourites)
        return m_category == all ? m_inOrder : menu().dishesIn(m_category);
    std::array<QList<Dish>, searchRanks> found;        // the best first, each by name
    for (const auto &[name, dish] : m_byName) {
        // With an empty query only the favourites category gets here: a favourite has rank 0,
        // another dish none. With a query the chosen category doesn't count and the whole menu is
        // searched. As m_byName is sorted, each rank stays in order of name.
        if (const auto rank = query.isEmpty() ? dish.favourite ? std::optional(0) : std::nullopt : searchRank(name, query))
            found[size_t(*rank)] << dish;
        else if (m_isTouch && hasCode(dish, query))
            found.back() << dish;
    }
    return found[0] + found[1] + found[2] + found[3];
}

void CounterMenu::showDishes()
{
    // The tiles come before the signal, since whyEmpty() reads them when the page asks again.
    m_tiles.show(wanted());
    emit changed();
}

QString CounterMenu::title() const
{
    if (searching())
        return QStringLiteral("Results for “%1”").arg(m_search.trimmed());
    const auto &rows = m_categories.rows();
    const auto chosen = std::ranges::find(rows, m_category, &CategoryRow::id);
    return chosen == rows.end() ? QStringLiteral("All") : chosen->name;
}

QString CounterMenu::whyEmpty() const
{
    if (!shown().isEmpty() || !m_menu->isReady())
        return {};
    // Without a search the query is empty, and every name contains an empty text. Any unreadable
    // entry is then told of in an empty category.
    const auto isWanted = [query = m_search.trimmed()](const QString &name) { return name.contains(query, Qt::CaseInsensitive); };
    if (std::ranges::any_of(menu().leftOut, isWanted))
        return leftOutText();
    if (!menu().dishes.isEmpty())
        return QStringLiteral("No dishes here.");
    return m_isTouch ? QStringLiteral("No dishes yet. Add them in More → Menu.") : QStringLiteral("No dishes yet. Add them in Menu.");
}

QString CounterMenu::leftOutText() const
{
    const QStringList &names = menu().leftOut;
    if (names.isEmpty())
        return {};
    const QString what = names.size() > 1 ? QStringLiteral("%1 dishes or categories").arg(names.size())
                       : names.first().isEmpty() ? QStringLiteral("A dish or category") : "“" + names.first() + "”";
    return what + " can't be read and " + (names.size() > 1 ? "are" : "is") + " left out of the menu. Please contact support.";
}

bool CounterMenu::hasPhotos() const
{
    return std::ranges::any_of(menu().dishes, [](const Dish &dish) { return dish.image.has_value(); });
}

const Dish *CounterMenu::dishAt(int row) const
{
    // The pointer goes into the list of the tiles, so it holds only until they are shown anew.
    return row >= 0 && row < shown().size() ? &shown()[row] : nullptr;
}

void CounterMenu::pick(const QString &category)
{
    turnTo(category, m_search);
}

void CounterMenu::find(const QString &text)
{
    turnTo(m_category, text);
}

void CounterMenu::reset()
{
    turnTo(all, {});
}

void CounterMenu::turnTo(const QString &category, const QString &search)
{
    // The texts are compared untrimmed: a blank typed at the end still counts as a turn, though it
    // finds the same dishes.
    if (category == m_category && search == m_search)
        return;
    m_category = category;
    m_search = search;
    showDishes();
    emit turned();
}

TILLORA_QML_TYPE("Tillora.Pages", CounterMenu)
#include "moc_counter_menu.cpp"
