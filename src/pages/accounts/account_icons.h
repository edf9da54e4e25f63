#pragma once
// The signs of accounts and of what happens on them, by their names in Icons.
#include "features/data/money_models.h"

QString accountIcon(AccountKind kind);
QString txnIcon(TxnType type);
