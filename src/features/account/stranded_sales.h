#pragma once
// What was sold or changed in a restaurant where nobody works any more who signs in here. It waits on this device for somebody who does.
#include "core/db/tx.h"
#include <QStringList>

void rememberLeaving(Tx &tx, const QStringList &restaurants);    // that are left: of all others the names are gone by then
QStringList strandedRestaurants(Tx &tx);             // ids; the signed-in person works at none of them
QString strandedSales(Tx &tx, bool isSignedIn = true);       // "Sales of Spice Route wait on this device. …"; empty: there are none
QString namesWithChanges(Tx &tx, const QStringList &except); // "Spice Route and Spice Route Panaji", where changes wait
