#pragma once
// How far the kitchen is with the dishes of its tickets: those of the counter's latest bills, and of saved carts, however old these are.
#include "features/orders/boards.h"

std::shared_ptr<Live<Board>> kitchenStagesProvider(Providers &providers, const QString &restaurantId);
