/*
 * Puts feedback documents of varying quality into one restaurant and reads them back, both through
 * a live provider and straight from a transaction. Both work on the same device's data, so after a
 * write the test waits until the provider has caught up. At the end one entry is marked, and its
 * status and note have to come back the same way.
 */
#include "core/db/docs.h"
#include "features/feedback/guest_feedback.h"
#include "support/device.h"
#include "support/wait.h"
#include <gtest/gtest.h>

TEST(GuestFeedback, IsReadWhateverItSaysAndShowsHowFarItWasFollowedUp)
{
    Device till{QUrl()};
    const auto all = guestFeedbackProvider(till.providers, "R1");
    till.run([](Tx &tx) {
        putDoc(tx, "R1", "gfb", "old", R"({"r":4,"n":"Asha","at":1000,"tg":["food",7],"s":"d"})");
        putDoc(tx, "R1", "gfb", "new", R"({"r":2,"n":"Ravi","at":2000,"tx":"Cold","ph":"98","ok":1})");
        // A rating of 99 comes back as 5, and the unreadable name, time and status fall back to
        // their defaults.
        putDoc(tx, "R1", "gfb", "odd", R"({"r":99,"n":{},"at":"soon","s":"?"})");
        putDoc(tx, "R1", "gfb", "broken", "{");
    });
    // Four documents went in, but "{" does not parse and is dropped.
    ASSERT_TRUE(spinUntil([&] { return all->valueOr({}).size() == 3; }));
    const GuestFeedback ravi{.key = "new", .rating = 2, .name = "Ravi", .at = 2000, .text = "Cold", .phone = "98", .wantsCall = true};
    // Newest first: 2000, then 1000, then the one without a time.
    EXPECT_EQ(all->value(), (QList<GuestFeedback>{ravi, {.key = "old", .rating = 4, .name = "Asha", .at = 1000, .tags = {"food"}, .status = FeedbackStatus::Done},
                                                  {.key = "odd", .rating = 5}}));
    EXPECT_EQ(till.run([](Tx &tx) { return freshFeedback(tx, "R1", 1500); }), QList{ravi});

    till.run([](Tx &tx) { return markFeedback(tx, "R1", "new", FeedbackStatus::Seen, "called back"); });
    ASSERT_TRUE(spinUntil([&] { return all->value().front().status == FeedbackStatus::Seen; }));
    EXPECT_EQ(all->value().front().note, "called back");
}
