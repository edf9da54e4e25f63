#pragma once
// What the restaurant's accounts add up to.
#include "features/data/money_models.h"

qint64 tdsDueOf(const ById<MoneyAccount> &accounts);         // held back from suppliers, and not yet with the government
