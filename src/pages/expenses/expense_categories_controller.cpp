/*
 * Shows the restaurant's expense categories as rows and changes them by single keys in its
 * settings: "xc." with an id holds the name of an own category, "xh." with an id says whether one
 * is hidden. Each action checks the permission, asks for a name where it needs one, and ends in
 * change(). No action touches the rows; update() builds them from the settings.
 */
#include "pages/expenses/expense_categories_controller.h"
#include "core/widgets/qml_type.h"
#include "features/setup/restaurant_form.h"
#include "pages/dialogs/dialogs.h"
#include "pages/expenses/category_icon.h"

static QString complaintAbout(const QString &name)
{
    return name.isEmpty() ? QStringLiteral("Enter a name") : QString();
}

void ExpenseCategoriesController::start()
{
    followRestaurant();
    update();
}

QList<ExpenseCategory> ExpenseCategoriesController::categories() const
{
    // No restaurant yet means no categories, so update() then shows an empty list.
    return restaurant() ? expenseCategories(restaurant()->settings) : QList<ExpenseCategory>();
}

void ExpenseCategoriesController::update()
{
    std::vector<ExpenseCategoryRow> rows;
    for (const ExpenseCategory &category : categories())
        rows.push_back({.id = category.id, .name = category.name, .icon = category.builtIn ? categoryIcon(category.id) : QStringLiteral("offers"),
                        .own = !category.builtIn, .shown = !category.hidden});
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

void ExpenseCategoriesController::add()
{
    if (may("accounts.admin", "change expense categories"))
        launch(askToAdd(this));
}

Task<> ExpenseCategoriesController::askToAdd(QPointer<ExpenseCategoriesController> self)
{
    const auto typed = co_await askForText(self, {.title = "New category", .label = "Name", .confirm = "Add", .validate = complaintAbout});
    // A closed dialog and a name of blanks both end up empty here. "Staff  meals " becomes "Staff
    // meals", so extra spaces don't make another name.
    const QString name = typed.value_or(QString()).simplified();
    if (name.isEmpty() || !self)
        co_return;
    // The categories are read after the dialog, as they may have changed while it was open.
    if (categoryNameTaken(self->categories(), name))
        showToast(self, "There is already a category called " + name + '.', ToastKind::Error);
    else
        co_await change(self, "xc." + newCategoryId(), jsonText(name), QStringLiteral("Category added"));
}

void ExpenseCategoriesController::rename(const QString &categoryId)
{
    const QList<ExpenseCategory> all = categories();
    const auto found = std::ranges::find(all, categoryId, &ExpenseCategory::id);
    // Built-in categories keep their names, and an id that is no longer in the list is ignored.
    if (found != all.end() && !found->builtIn && may("accounts.admin", "change expense categories"))
        launch(askToRename(this, *found));
}

Task<> ExpenseCategoriesController::askToRename(QPointer<ExpenseCategoriesController> self, ExpenseCategory category)
{
    const auto typed = co_await askForText(self, {.title = "Rename category", .label = "Name", .initial = category.name, .validate = complaintAbout});
    const QString name = typed.value_or(QString()).simplified();
    // The same name again is not saved.
    if (!name.isEmpty() && name != category.name && self)
        co_await change(self, "xc." + category.id, jsonText(name), QStringLiteral("Category renamed"));
}

void ExpenseCategoriesController::show(const QString &categoryId, bool on)
{
    const QString name = categoryName(categoryId, categories());
    if (may("accounts.admin", "change expense categories"))
        launch(change(this, "xh." + categoryId, on ? Json() : Json(1), name + (on ? " shown" : " hidden")));
}

Task<> ExpenseCategoriesController::change(QPointer<ExpenseCategoriesController> self, QString key, Json value, QString done)
{
    // A failed save throws, so success isn't told. If the page closes meanwhile, the save isn't
    // undone; just the toast is left out.
    co_await saveRestaurantSettings(self->providers(), self->m_restaurantId, {{key.toStdString(), std::move(value)}});
    if (self)
        showToast(self, done, ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", ExpenseCategoriesController)
#include "moc_expense_categories_controller.cpp"
