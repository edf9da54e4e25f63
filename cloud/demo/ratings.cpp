// What guests of the demo restaurant say about it, and what its manager did for those who were unhappy.
#include "cloud/demo/demo.h"
#include "cloud/demo/guests.h"
#include "cloud/store/guests.h"
#include "features/data/customer.h"
#include "features/orders/bill_documents.h"
#include <QRandomGenerator>
#include <QUuid>

namespace cloud {

namespace {

struct Opinion {
    int stars;
    std::initializer_list<const char *> tags;
    const char *comment;                     // nothing: the guest only picked tags
    const char *note = nullptr;              // what was done then
};
// The order matters: someOpinion() takes the first ten, all with four or five stars, as the happy
// ones. A new happy opinion belongs among them and raises that number; an unhappy one goes below.
const Opinion opinions[] = {
    {5, {"tasty", "friendly"}, "Best gulab jamun in Koregaon Park!"},
    {5, {"tasty"}, nullptr},
    {5, {"friendly", "fast"}, "We were ten people and everything came together. Thank you, Vikram!"},
    {5, {"tasty", "value"}, nullptr},
    {5, {"hygiene", "ambience"}, "Spotless, and quiet enough to talk."},
    {5, {"tasty"}, "The dal makhani tastes like my grandmother’s."},
    {4, {"tasty", "ambience"}, nullptr},
    {4, {"friendly"}, "Lovely staff. A little more space between the tables would help."},
    {4, {"value", "fast"}, nullptr},
    {4, {"tasty"}, "Very good food, but it took its time."},
    {3, {"slow"}, "Good food but nobody brought water.", "Apologised"},
    {3, {"portion", "price"}, nullptr, "No answer"},
    {2, {"cold", "slow"}, "The naan was cold and we had to ask twice for the bill.", "Apologised · Gave a coupon · Called the next morning"},
    {1, {"order"}, "Got chicken instead of paneer. We are vegetarians!", "Apologised · Refunded"},
};

constexpr int happy = 10;                    // of them, which come first

template <class List>
const auto &oneOf(const List &list, QRandomGenerator &chance)
{
    // The list must not be empty, as there would be no element to refer to.
    return *std::next(std::begin(list), chance.bounded(int(std::size(list))));
}

const Opinion &someOpinion(QRandomGenerator &chance)
{
    // Six draws in ten go straight to the happy opinions, the other four to all fourteen. So about
    // 60 + 40 × 10 / 14, or 89 in a hundred, are happy.
    return chance.bounded(10) < 6 ? opinions[chance.bounded(happy)] : oneOf(opinions, chance);
}

GuestFeedback ratingOf(const Opinion &opinion, qint64 at, QRandomGenerator &chance)
{
    static const std::vector<Customer> guests = demoCustomers();
    const Customer &guest = oneOf(guests, chance);
    // One in four guests with four or five stars leaves no name. With fewer stars the && stops
    // before the draw, so the name is kept and no random number is used up. The key comes from
    // QUuid and not from chance, so it differs from run to run even with a fixed seed.
    GuestFeedback rating{.key = QUuid::createUuid().toString(QUuid::WithoutBraces), .rating = opinion.stars, .name = opinion.stars > 3 && chance.bounded(4) == 0 ? QString() : guest.name, .at = at};
    for (const char *tag : opinion.tags)
        rating.tags << tag;
    if (opinion.comment)
        rating.text = QString::fromUtf8(opinion.comment);
    // One or two stars always come with a phone number, because the same guests want a call below.
    // Of the others, one in three leaves it.
    if (opinion.stars < 3 || chance.bounded(3) == 0)
        rating.phone = guest.phone;
    rating.wantsCall = opinion.stars < 3;
    if (chance.bounded(3) == 0) {
        rating.source = "table";
        // The upper bound is left out, so this gives T1 to T10.
        rating.table = QStringLiteral("T%1").arg(chance.bounded(1, 11));
    }
    return rating;
}

}

void rateVisit(Tx &tx, const QString &restaurantId, QRandomGenerator &chance)
{
    // Takes the current time and sets neither status nor note, unlike the past ratings below.
    addRating(tx, restaurantId, ratingOf(someOpinion(chance), tx.clock().milliseconds(), chance));
}

void addRatings(Tx &tx, const QString &restaurantId)
{
    constexpr qint64 minute = 60'000, day = 24 * 60 * minute;
    const qint64 now = tx.clock().milliseconds();
    // The fixed seed repeats the same choices on each run, as long as the draws keep their order.
    // An extra draw in the loop changes all that come after it.
    QRandomGenerator chance(1950);
    for (int i = 0; i < 130; ++i) {
        const Opinion &opinion = someOpinion(chance);
        // Between one and 56 days ago, so none of these is newer than the three added at the end.
        GuestFeedback rating = ratingOf(opinion, now - day - chance.bounded(qint64(55 * day)), chance);
        const QList<Bill> bills = billsOfDay(tx, restaurantId, QDateTime::fromMSecsSinceEpoch(rating.at).toString("yyyyMMdd").toLongLong());
        // A rating from a table keeps that source. Three in four of the others are tied to a bill
        // of their own day. Checking for an empty list first keeps oneOf() from a day without
        // bills.
        if (!rating.table && !bills.isEmpty() && chance.bounded(4) > 0) {
            rating.source = "receipt";
            rating.bill = oneOf(bills, chance).number;
        }
        // Whatever has a note is done. Of the rest, one in three is done and the others are seen.
        rating.status = opinion.note || chance.bounded(3) == 0 ? FeedbackStatus::Done : FeedbackStatus::Seen;
        if (opinion.note) {
            rating.note = QString::fromUtf8(opinion.note);
            rating.noteBy = "Rohan Deshmukh";
        }
        addRating(tx, restaurantId, rating);
    }
    // The three newest ratings, from 12, 64 and 190 minutes ago, get no status here, so they keep
    // the one a rating starts with.
    const Opinion angry{1, {"slow", "cold"}, "We waited 50 minutes for the biryani, and it came cold."};
    for (const auto &[opinion, minutesAgo] : {std::pair(opinions[0], 12), std::pair(angry, 64), std::pair(opinions[8], 190)})
        addRating(tx, restaurantId, ratingOf(opinion, now - minutesAgo * minute, chance));
}

}
