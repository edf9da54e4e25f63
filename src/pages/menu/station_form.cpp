/*
 * Loads, checks, saves and deletes one station. start follows the menu, update copies the stored
 * station into the form, check judges the draft, and store hands it to the repository, whose
 * result stored turns into a toast. An empty m_stationId marks a new station.
 */
#include "pages/menu/station_form.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_forms.h"

TILLORA_QML_TYPE("Tillora.Pages", StationForm)

void StationForm::start()
{
    followRestaurant();
    follow(m_menu, menuProvider(providers(), m_restaurantId));
}

void StationForm::update()
{
    // When no station has the id, as with a new one, open is skipped and the draft stays as it is.
    if (const Station *station = m_menu->stations.find(m_stationId))
        open({.name = station->name, .usual = isDefault()});
    FormOf::update();
}

StationForm::Errors StationForm::check() const
{
    // Checks the name as store will save it: "Hot   grill " is judged as "Hot grill".
    const auto error = stationNameError(*m_menu, m_draft.name.simplified(), m_stationId);
    return error ? Errors{{"name", *error}} : Errors();
}

// Gives whether there was something to save.
Task<QVariant> StationForm::store(StationValues draft)
{
    const auto data = providers().get<RestaurantDataRepository>();
    co_return co_await data->change(m_restaurantId, saveStation, Station{.id = m_stationId, .name = draft.name.simplified()}, draft.usual);
}

void StationForm::stored(const QVariant &result)
{
    // False means that nothing had to be saved: no toast then, but FormOf still gets the result.
    if (result.toBool())
        showToast(this, m_stationId.isEmpty() ? QStringLiteral("Station added") : QStringLiteral("Station saved"), ToastKind::Success);
    FormOf::stored(result);
}

Confirmation StationForm::removal() const
{
    const Station *station = m_menu->stations.find(m_stationId);
    return {.title = "Delete " + m_opened.name + "?", .message = station ? stationDeleteMessage(*m_menu, *station) : QString(), .confirmLabel = "Delete", .danger = true};
}

Task<> StationForm::erase()
{
    // The form may be gone once the wait ends, so its members are read before it and the pointer
    // is tested after it.
    const QPointer<StationForm> self = this;
    const auto data = providers().get<RestaurantDataRepository>();
    co_await data->change(m_restaurantId, deleteStation, m_stationId);
    if (self)
        showToast(self, QStringLiteral("Station deleted"), ToastKind::Success);
}

#include "moc_station_form.cpp"
