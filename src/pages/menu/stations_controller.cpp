/*
 * Turns the menu into the rows of the station list. start follows the restaurant and the menu;
 * update builds every row anew, in the order of sortedStations, hands them to m_stations and then
 * lets RestaurantPage do its part.
 */
#include "pages/menu/stations_controller.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"

TILLORA_QML_TYPE("Tillora.Pages", StationsController)

void StationsController::start()
{
    followRestaurant();
    follow(m_menu, menuProvider(providers(), m_restaurantId));
}

void StationsController::update()
{
    std::vector<StationRow> rows;
    for (const Station &station : m_menu->sortedStations()) {
        const int count = m_menu->categoryCount(station.id);
        // So 0 gives "No categories", 1 "1 category" and 2 "2 categories".
        const QString text = count == 0 ? QStringLiteral("No categories") : count == 1 ? QStringLiteral("1 category") : QStringLiteral("%1 categories").arg(count);
        rows.push_back({.id = station.id, .name = station.name, .count = text, .usual = station.id == m_menu->defaultStationId});
    }
    m_stations.show(std::move(rows));
    RestaurantPage::update();
}

#include "moc_stations_controller.cpp"
