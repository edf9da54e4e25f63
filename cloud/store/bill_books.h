#pragma once
// Two tills may settle, edit or cancel one bill, neither knowing of the other. The bill then is as the last one left it, but
// both have told of its money and stock. Once they have told everything, the books are made to agree with the bill.
#include "cloud/store/data_operations.h"

namespace cloud {

// This till has changed the bill, or tried to, or told of its money and stock.
void billWasChanged(Tx &tx, const QString &restaurantId, const QString &billId, const QString &session);
void tillHasToldAll(Tx &tx, const Sender &sender, const QString &session);

}
