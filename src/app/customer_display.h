#pragma once
#include <QStringList>

// The window that faces the customer, in a process of its own. It never opens the till's data.
int runCustomerDisplay(const QStringList &arguments);
