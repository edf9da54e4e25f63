// Whom the owner of the demo restaurant has told about Tillora, and what came of it.
#include "cloud/demo/demo.h"
#include "cloud/store/referrals.h"
#include "features/account/account.h"

namespace cloud {

void earnByReferrals(Tx &tx, const QString &ownerId)
{
    constexpr qint64 rupee = 100;
    // Gives milliseconds since the epoch. A negative number of days lies in the future, which
    // earned() makes use of.
    const auto ago = [now = tx.clock().milliseconds()](qint64 days, qint64 hours = 0) { return now - (24 * days + hours) * 3'600'000; };
    // Money becomes available seven days after it was earned. For e6, earned three days ago, that
    // is ago(-4), four days from now; e5 has been available for twelve days.
    const auto earned = [&](const char *id, const char *name, qint64 rupees, qint64 days) {
        return JsonObject{{"id", id}, {"kind", "earn"}, {"amount", rupees * rupee}, {"name", name}, {"at", ago(days)}, {"availableAt", ago(days - 7)}};
    };
    // The entry's id is the payout's own with "payout:" before it, and the amount is negative.
    // Both have to match the payout in the list below.
    const auto paidOut = [&](const char *id, qint64 rupees, qint64 days) {
        return JsonObject{{"id", std::string("payout:") + id}, {"kind", "payout"}, {"amount", -rupees * rupee}, {"at", ago(days)}};
    };
    // Nothing is held back as tds, so net equals the amount. It is done one day after it was
    // created.
    const auto payout = [&](const char *id, qint64 rupees, const char *status, qint64 days) {
        return JsonObject{{"id", id}, {"amount", rupees * rupee}, {"tds", 0}, {"net", rupees * rupee}, {"upi", "asha.kulkarni@okbank"}, {"status", status},
                          {"createdAt", ago(days)}, {"doneAt", ago(days - 1)}};
    };
    // The name is a Json so that it can be null, as for the friend who has only joined.
    const auto friendOf = [&](const Json &name, const char *status, qint64 rupees, qint64 days) {
        return JsonObject{{"name", name}, {"status", status}, {"earned", rupees * rupee}, {"at", ago(days, 5)}, {"payments", rupees > 0 ? 1 : 0}};
    };
    // Built on its own because it alone gets a utr; the rejected payout has none.
    JsonObject paid = payout("26PAYT0002", 3150, "paid", 61);
    paid["utr"] = "633012874410";
    // The newest comes first, and the sums have to fit across the three lists. e0, e1 and e2 make
    // 450 + 1200 + 1500 = 3150 rupees, which is what both payouts take; v1 brings back the first
    // so that the second is covered. e4 and r1 cancel out, which leaves 840 + 900 = 1740. Among
    // the referrals, 2040 is e1 and e5 together, and the blocked friend has 0 because of the
    // refund.
    storeWallet(tx, ownerId, {
        {"upi", "asha.kulkarni@okbank"},
        {"history", JsonArray{earned("e6", "Café Nilgiri", 900, 3),
                              earned("e5", "Meenakshi Bhavan", 840, 19),
                              JsonObject{{"id", "r1"}, {"kind", "refund"}, {"amount", -450 * rupee}, {"name", "Chai Katta"}, {"at", ago(33)}},
                              earned("e4", "Chai Katta", 450, 41),
                              paidOut("26PAYT0002", 3150, 61),
                              JsonObject{{"id", "v1"}, {"kind", "reverse"}, {"amount", 3150 * rupee}, {"note", "The bank did not know the UPI ID"}, {"at", ago(64)}},
                              paidOut("26PAYT0001", 3150, 66),
                              earned("e2", "Shree Krishna Veg", 1500, 80),
                              earned("e1", "Meenakshi Bhavan", 1200, 104),
                              earned("e0", "Hotel Sagar", 450, 120)}},
        {"referrals", JsonArray{friendOf(Json(), "joined", 0, 1),
                                friendOf("Café Nilgiri", "paid", 900, 12),
                                friendOf("Chai Katta", "blocked", 0, 48),
                                friendOf("Shree Krishna Veg", "paid", 1500, 95),
                                friendOf("Meenakshi Bhavan", "paid", 2040, 118),
                                friendOf("Hotel Sagar", "paid", 450, 131)}},
        {"payouts", JsonArray{paid, payout("26PAYT0001", 3150, "rejected", 66)}}});
    addAgent(tx, "411001", {.name = "Nikhil Joshi", .phone = "919000000100"});
}

}
