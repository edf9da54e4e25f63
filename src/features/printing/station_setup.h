#pragma once
// The rules with which a device is made a print station.
#include "features/menu/menu_models.h"
#include "features/printing/print_stations.h"

// Whose KOTs its own printers can print, for a start. Nothing: all.
std::optional<StationIds> coveredKitchen(const Printers &printers);

enum class StationKots { All, Chosen, None };
StationKots kotsMode(const PrintStation &station);
std::optional<StationIds> kitchenForMode(StationKots mode, const Menu &menu, const Printers &printers);

QStringList uncoveredStations(const PrintStation &station, const Menu &menu, const Printers &printers);   // that it takes and can't print
QString printStationSummary(const PrintStation &station, const Menu &menu);                             // "Bills · KOTs for all stations"

// A station that prints nothing is none.
Task<> savePrintStation(std::shared_ptr<PrintStations> stations, QString restaurantId, std::optional<PrintStation> station);
