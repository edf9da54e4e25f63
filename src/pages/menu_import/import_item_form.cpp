/*
 * Holds one imported dish as text while it is edited, and turns it back into an ImportRow on save.
 * The constructor fills the fields from the checked row, save runs take on a copy of that row, and
 * take leaves the sizes to takeSizes. An empty message means that all is well and the edit is
 * answered; otherwise the message goes to m_error and the form stays unanswered.
 */
#include "pages/menu_import/import_item_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"

namespace {

// A price of 0 means none, and gives an empty field in place of a zero.
QString priceTyped(qint64 price)
{
    return price > 0 ? paiseText(price) : QString();
}

}

// Sizes are switched on from two upwards; a row with a single size starts with the plain price
// field, filled from row.price.
ImportItemForm::ImportItemForm(const ReviewCheck &check, QString currentPrice, QStringList categories, bool adds, QString symbol)
    : m_check(check), m_currentPrice(std::move(currentPrice)), m_categories(std::move(categories)), m_symbol(std::move(symbol)), m_name(check.row.name),
      m_category(check.row.category), m_price(priceTyped(check.row.price)), m_type(check.row.foodType ? foodTypeCode(*check.row.foodType) : QString()),
      m_sized(check.row.sizes.size() > 1), m_adds(adds)
{
    if (m_sized) {
        for (const ImportSize &size : check.row.sizes)
            m_sizes.append({size.label, priceTyped(size.price)});
    } else {
        // Offered in case sizes are switched on later. Their prices are empty, so they can't be
        // saved as they stand.
        m_sizes = {{"Half"}, {"Full"}};
    }
}

QString ImportItemForm::about() const
{
    switch (m_check.state) {
    case ReviewState::Updated: return "Your menu has it at " + m_currentPrice + '.';
    case ReviewState::Same: return "Already in your menu with this price.";
    case ReviewState::Repeat: return "This item appears earlier in the list too.";
    case ReviewState::Elsewhere: return m_check.elsewhere ? "Your menu already has it under " + *m_check.elsewhere + '.' : "Your menu already has it.";
    case ReviewState::Added:
    case ReviewState::NoPrice: break;
    }
    return {};
}

QVariantList ImportItemForm::types() const
{
    QVariantList all{QVariantMap{{"value", ""}, {"text", "Not set"}}};
    for (const FoodType type : {FoodType::Veg, FoodType::NonVeg, FoodType::Egg})
        all << QVariantMap{{"value", foodTypeCode(type)}, {"text", foodTypeLabel(type)}};
    return all;
}

QStringList ImportItemForm::suggestions() const
{
    // Matches any part of a name, whatever its case; with nothing typed, all categories fit.
    QStringList fitting = m_categories.filter(m_category, Qt::CaseInsensitive);
    // Compares case, so typing "drinks" still offers "Drinks".
    fitting.removeAll(m_category);
    return fitting;
}

QVariantList ImportItemForm::sizes() const
{
    QVariantList all;
    for (const TypedSize &size : m_sizes)
        all << QVariantMap{{"name", size.name}, {"price", size.price}};
    return all;
}

void ImportItemForm::setSize(int place, const QString &name, const QString &price)
{
    // `place` must be that of an existing size, counted from 0 as in sizes().
    m_sizes[place] = {name, price};
    emit changed();
}

void ImportItemForm::addSize()
{
    if (m_sizes.size() < mostSizes)
        m_sizes.append(TypedSize());
    emit changed();
}

void ImportItemForm::removeSize(int place)
{
    if (m_sizes.size() > fewestSizes)
        m_sizes.removeAt(place);
    emit changed();
}

QString ImportItemForm::takeSizes(ImportRow &row) const
{
    // A dish with sizes has 0 as its own price; the prices are in the sizes.
    row.price = 0;
    row.sizes.clear();
    for (const TypedSize &size : m_sizes) {
        const QString name = size.name.trimmed();
        // A wholly blank line is passed over, whereas a name without a price, or the reverse, is
        // refused below.
        if (name.isEmpty() && size.price.trimmed().isEmpty())
            continue;
        const qint64 price = parsePaise(size.price).value_or(0);
        if (name.isEmpty() || price <= 0)
            return QStringLiteral("Every size needs a name and a price.");
        row.sizes.append({name, price});
    }
    // Counts only the filled lines, so four lines with one filled are still too few.
    return row.sizes.size() < fewestSizes ? QStringLiteral("Add at least two sizes, or turn sizes off.") : QString();
}

QString ImportItemForm::take(ImportRow &row) const
{
    constexpr qsizetype longest = 80;
    row.name = m_name.simplified();
    row.category = m_category.simplified();
    // Once the key made of category and name differs from the imported one, the row's old `nth` no
    // longer applies. An edit that leaves the key alone keeps it.
    if (importKey(row.category, row.name) != importKey(m_check.row.category, m_check.row.name))
        row.nth = 0;
    row.foodType = foodTypeFromCode(m_type);
    row.unsure = false;
    if (row.name.isEmpty() || row.name.size() > longest)
        return QStringLiteral("Give the item a name (up to 80 letters).");
    if (row.category.isEmpty() || row.category.size() > longest)
        return QStringLiteral("Give it a category.");
    if (m_sized)
        return takeSizes(row);
    row.sizes.clear();
    // Text that can't be read as a price counts as 0 and is refused like an empty field.
    row.price = parsePaise(m_price).value_or(0);
    return row.price > 0 ? QString() : QStringLiteral("Enter the price.");
}

void ImportItemForm::updateElsewhere()
{
    // Only changes the draft: nothing is answered until save is called.
    m_category = elsewhere();
    m_adds = true;
    emit changed();
}

void ImportItemForm::save()
{
    // Works on a copy, as take may have filled in part of the row before it finds something wrong.
    ImportRow row = m_check.row;
    m_error = take(row);
    if (m_error.isEmpty())
        emit answered(QVariant::fromValue(ImportItemEdit{.row = row, .adds = m_adds}));
    else
        emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", ImportItemForm)
#include "moc_import_item_form.cpp"
