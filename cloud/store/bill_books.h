#pragma once
// Two tills may settle, edit or cancel one bill, neither knowing of the other. The bill then is as the last one left it, but
// both have told of its money and stock. Once they have told everything, the books are made to agree with the bill.
#include "cloud/store/data_operations.h"
#include <map>

struct Bill;

namespace cloud {

// This till has changed the bill, or tried to, or told of its money and stock.
void billWasChanged(Tx &tx, const QString &restaurantId, const QString &billId, const QString &session);

// What a till gives back was on the bill before somebody edited or cancelled it, once for each time they did. Tills go on from what
// they know, so it may be from any earlier version. Throws an ApiException when the bill doesn't explain an entry.
void billIsReplaced(Tx &tx, const QString &restaurantId, const Bill &before, bool givesMoneyBack);
void needReasonOnBill(Tx &tx, const QString &restaurantId, const JsonObject &entry);

// Whoever saves a bill may not have heard of its last edits. The bill doesn't tell of them any more, and what they gave back in another way
// than it came in counts no more either.
void editsAreReplaced(Tx &tx, const QString &restaurantId, const Bill &before, const Bill &after);

// What each account has of the bill in the end: what the bill says, and what was given back for it in another way.
std::map<QString, qint64> keptOf(Tx &tx, const QString &restaurantId, const Bill &bill);

void tillHasToldAll(Tx &tx, Sender sender, const QString &session);

}
