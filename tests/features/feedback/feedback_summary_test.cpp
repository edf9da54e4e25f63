/*
 * Checks the figures drawn from guest ratings, the text for a rating's age, the follow-up note in
 * both directions and the status a stored rating keeps. The summary and age tests pass in their
 * own current time, so the clock of the machine has no part in them. The last test runs its steps
 * as transactions on a Device and reads the status back after them.
 */
#include "features/feedback/feedback_summary.h"
#include "core/db/docs.h"
#include "features/orders/boards.h"
#include "support/device.h"
#include <gtest/gtest.h>

namespace {

constexpr qint64 minute = 60'000, day = 24 * 60 * minute, now = 1'800'000'000'000;

FeedbackSummary summaryOf(const QList<GuestFeedback> &ratings) { return summarizeFeedback(ratings, QDateTime::fromMSecsSinceEpoch(now)); }

}

TEST(FeedbackSummary, CountsEachRatingInItsDaysAndWeeks)
{
    EXPECT_EQ(summaryOf({}), FeedbackSummary());
    // Ages sit on the edges: one millisecond short of 30 days is still recent, exactly 30 belongs
    // to the previous period, exactly 60 to neither. A rating from the future counts as recent.
    const QList<GuestFeedback> ratings{{.key = "1", .rating = 5, .at = now + 3 * day, .tags = {"cold", "tasty"}},
                                       {.key = "2", .rating = 4, .at = now - 30 * day + 1, .tags = {"tasty", "slow"}, .source = "table"},
                                       {.key = "3", .rating = 2, .at = now - 30 * day, .tags = {"slow", "?"}, .status = FeedbackStatus::Done},
                                       {.key = "4", .rating = 1, .at = now - 60 * day}};
    const FeedbackSummary summary = summaryOf(ratings);
    // Weeks run from oldest to newest: ratings 4 and 2 are both four weeks back and average 3 in
    // the fourth of eight places. Stars count from one upwards.
    EXPECT_EQ(summary, (FeedbackSummary{.count = 4, .recentCount = 2, .unreadCount = 3, .average = 3, .recentAverage = 4.5, .previousAverage = 2,
                                        .weeklyAverages = {{{}, {}, {}, 3, {}, {}, {}, 5}}, .starCounts = {1, 1, 0, 1, 1}, .sourceCounts = {{"qr", 3}, {"table", 1}},
                                        .tagCounts = {{"tasty", 2}, {"slow", 2}, {"cold", 1}, {"?", 1}}}));
    EXPECT_EQ(summary.praise(), (FeedbackSummary::Tags{{"tasty", 2}}));
    // An unknown tag such as "?" lands among the complaints.
    EXPECT_EQ(summary.complaints(), (FeedbackSummary::Tags{{"slow", 2}, {"cold", 1}, {"?", 1}}));
}

TEST(FeedbackSummary, TellsHowOldARatingIs)
{
    // Ages are cut down to whole units, but never below one minute, even for a time still to come.
    const std::pair<qint64, const char *> ages[] = {{-5 * minute, "1 min ago"}, {minute / 2, "1 min ago"}, {59 * minute, "59 min ago"}, {90 * minute, "1 h ago"}, {day - minute, "23 h ago"}};
    for (const auto &[age, text] : ages)
        EXPECT_EQ(feedbackAge(now - age, QDateTime::fromMSecsSinceEpoch(now)), text);
    const QDateTime noon(QDate(2026, 3, 5), QTime(12, 0));
    // From a full 24 hours on, the date is shown instead.
    EXPECT_EQ(feedbackAge(noon.toMSecsSinceEpoch(), noon.addDays(1)), "5/3/2026");
}

TEST(FollowUp, IsTakenFromItsNoteAndGivesItBack)
{
    // Known steps are taken only from the front; the first unknown part starts the free text,
    // which keeps its own separators.
    const QString note = "Apologised · Refunded · called twice · at noon";
    EXPECT_EQ(FollowUp::fromNote(note), (FollowUp{.done = {"Apologised", "Refunded"}, .text = "called twice · at noon"}));
    EXPECT_EQ(FollowUp::fromNote(note).note(), note);
    // Steps are written in a fixed order, not the one given, and the text is trimmed.
    EXPECT_EQ((FollowUp{.done = {"No answer", "Apologised"}, .text = "  later "}).note(), "Apologised · No answer · later");
    EXPECT_EQ(FollowUp::fromNote({}).note(), "");
}

// Somebody still reads a rating that a colleague has finished by now.
TEST(GuestFeedback, WhatIsDoneIsNotOpenedAgainByANoteOrALook)
{
    Device till{QUrl()};
    const auto status = [&] { return till.run([](Tx &tx) { return textAt(boardDocNow(tx, "R1", "gfb", "F1"), "s").value_or(QString()); }); };
    till.run([](Tx &tx) { putDoc(tx, "R1", "gfb", "F1", R"({"r":1})"); });
    till.run([](Tx &tx) { return noteFeedback(tx, "R1", "F1", "called"); });
    EXPECT_EQ(status(), "s");
    till.run([](Tx &tx) { return markFeedback(tx, "R1", "F1", FeedbackStatus::Done, {}); });
    // The same call set "s" on the open rating above; after "d" it must leave the status alone.
    till.run([](Tx &tx) { return noteFeedback(tx, "R1", "F1", "called twice"); });
    EXPECT_EQ(till.run([](Tx &tx) { return seeFeedback(tx, "R1", "F1"); }), "");
    EXPECT_EQ(status(), "d");
}
