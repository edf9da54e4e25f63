/*
 * Cuts what is sent of a restaurant down to what a person's rights allow. Whoever bills gets the
 * rows unchanged. Whoever only delivers gets their own duty and the deliveries given to them,
 * along with the bills. Others get all rows, but like riders they get deliveries without the
 * `otp`.
 */
#include "cloud/store/sight.h"
#include "cloud/store/order_changes.h"
#include "core/json/json.h"
#include "features/account/document_kinds.h"
#include "features/staff/perms.h"
#include <algorithm>

namespace cloud {

bool onlyDelivers(const Restaurant &theirs)
{
    // Any right that doesn't start with "deliver" makes them more than a rider and lifts the
    // limits of docsFor().
    const auto isOther = [&theirs](const QString &right) { return !right.startsWith("deliver") && theirs.can(right); };
    return theirs.canDeliver() && std::ranges::none_of(Perms::keys(), isOther);
}

bool seesRiders(const Restaurant &theirs)
{
    return theirs.canBill() || theirs.canTrackRiders();
}

std::vector<DocRow> docsFor(Tx &tx, const Restaurant &theirs, const QString &personId, const std::vector<DocRow> &docs)
{
    if (theirs.canBill())
        return docs;
    const bool isRider = onlyDelivers(theirs);
    std::vector<DocRow> seen;
    const auto isTheirs = [&](const DocRow &doc) {
        if (doc.kind != DocKind::delivery && doc.kind != DocKind::bill)
            return doc.kind == DocKind::riderDuty && doc.docId == personId;
        // A bill has the id of its delivery, so the stored delivery decides for both, not the row
        // passed in.
        const auto delivery = getDoc(tx, theirs.id, DocKind::delivery, doc.docId);
        return delivery && wasGiven(parseJsonObject(delivery->data), personId);
    };
    for (DocRow doc : docs) {
        if (isRider && !isTheirs(doc))
            continue;
        if (doc.kind == DocKind::delivery) {
            JsonObject delivery = parseJsonObject(doc.data);
            if (delivery.stable_erase("otp")) {          // only the customer can tell it
                delivery["hc"] = 1;
                doc.data = writeJson(delivery, WholeNumbers::AsIntegers);
            }
            if (auto bill = isRider ? getDoc(tx, theirs.id, DocKind::bill, doc.docId) : std::nullopt) // it may be older than that they have the delivery
                seen.push_back(*std::move(bill));
        }
        seen.push_back(std::move(doc));
    }
    return seen;
}

}
