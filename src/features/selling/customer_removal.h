#pragma once
// Deletes a customer for good, unless something of theirs is still open: then they can only be archived.
#include <QString>

class Tx;

// Throws ValidationException with what it is.
void removeCustomer(Tx &tx, const QString &restaurantId, const QString &customerId);
