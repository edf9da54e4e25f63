#pragma once
#include "core/async/task.h"

class Providers;
class QObject;
class QString;

// Tells the person which slips no printer had taken when the program was closed last.
Task<> tellOfUnprinted(const QObject *page, Providers &providers, QString restaurantId);
