/*
 * Opens a menu category as a draft, checks the draft, and stores or deletes the category. update()
 * keeps the category in m_category and fills the draft from it. That copy decides what follows:
 * with it store() edits and removal is possible, without it a new category is saved. store()
 * returns the id, which stored() hands on to the base after its toast.
 */
#include "pages/menu/category_form.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_forms.h"
#include "pages/menu/menu_photo.h"

TILLORA_QML_TYPE("Tillora.Pages", CategoryForm)

void CategoryForm::start()
{
    m_photo = menuPhotoOf(this, providers(), m_restaurantId);
    followRestaurant();
    follow(m_menu, menuProvider(providers(), m_restaurantId));
}

void CategoryForm::update()
{
    // Leaves an unsaved draft alone, or a menu that changes meanwhile would overwrite what is
    // typed. m_category then also stays what the draft began with, and store() passes it to
    // editCategory beside the new one.
    if (m_menu.isReady() && !isUnsaved()) {
        if (const MenuCategory *category = m_menu->categories.find(m_categoryId))
            m_category = *category;
        // A new category starts from an empty one, with the station the menu gives for that. The
        // draft holds the opposite of qrHidden, and store() turns it back.
        const MenuCategory shown = m_category.value_or(MenuCategory());
        open({.name = shown.name, .image = shown.image.value_or(QString()), .station = m_menu->stationFor(&shown).id, .onQrMenu = !shown.qrHidden});
    }
    FormOf::update();
}

QVariantList CategoryForm::stations() const
{
    QVariantList all;
    for (const Station &station : m_menu->sortedStations()) {
        const bool usual = station.id == m_menu->defaultStationId;
        all << QVariantMap{{"value", station.id}, {"text", station.name}, {"trailing", usual ? "Default" : ""}};
    }
    return all;
}

QString CategoryForm::photo() const
{
    // The draft holds only the key of the photo; Env makes an address of it.
    return m_draft.image.isEmpty() ? QString() : providers().get<Env>()->photo(m_draft.image);
}

CategoryForm::Errors CategoryForm::check() const
{
    // Simplified just as in store(), so the name checked is the name stored: "  Hot   drinks "
    // becomes "Hot drinks" in both.
    const auto error = categoryNameError(*m_menu, m_draft.name.simplified(), m_categoryId);
    return error ? Errors{{"name", *error}} : Errors();
}

Task<QVariant> CategoryForm::store(CategoryValues draft)
{
    // An empty key means no photo, the reverse of what update() does when it opens the draft.
    const auto image = draft.image.isEmpty() ? std::nullopt : std::optional(draft.image);
    const MenuCategory category = buildCategory(*m_menu, {.id = m_categoryId, .name = draft.name.simplified(), .qrHidden = !draft.onQrMenu, .image = image, .stationId = draft.station});
    const auto data = providers().get<RestaurantDataRepository>();
    if (m_category)
        co_await data->change(m_restaurantId, editCategory, *m_category, category);
    else
        co_await data->change(m_restaurantId, saveCategory, category);
    co_return category.id;
}

void CategoryForm::stored(const QVariant &result)
{
    showToast(this, m_category ? QStringLiteral("Category saved") : QStringLiteral("Category added"), ToastKind::Success);
    FormOf::stored(result);
}

bool CategoryForm::mayRemove()
{
    // A category that isn't in the menu yet has nothing to delete.
    if (!may("menu", "change the menu") || !m_category)
        return false;
    const auto block = categoryDeleteBlock(*m_menu, *m_category);
    if (block)
        showToast(this, *block, ToastKind::Error);
    return !block;
}

Confirmation CategoryForm::removal() const
{
    // Names the category as it was opened, not as it may have been retyped since.
    return {.title = "Delete " + m_opened.name + "?", .message = "The category has no dishes.", .confirmLabel = "Delete", .danger = true};
}

Task<> CategoryForm::erase()
{
    // Taken before the wait, because `this` may be gone after it.
    const QPointer<CategoryForm> self = this;
    const auto data = providers().get<RestaurantDataRepository>();
    co_await data->change(m_restaurantId, deleteCategory, m_categoryId);
    if (self)
        showToast(self, QStringLiteral("Category deleted"), ToastKind::Success);
}

#include "moc_category_form.cpp"
