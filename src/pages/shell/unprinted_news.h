#pragma once
#include "core/async/task.h"

class Providers;
class QObject;
struct Restaurant;

// What was not on paper when the program ended last: guests' orders go to the kitchen, and the person hears of slips that no printer had taken.
Task<> seeToUnprinted(const QObject *page, Providers &providers, Restaurant restaurant);
