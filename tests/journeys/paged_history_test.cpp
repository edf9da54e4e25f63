/*
 * Tries out a history that loads page by page, against a server played in memory. What a test asks
 * for is answered a moment later from the list in all, so it settles before it looks at the
 * entries. Pages hold up to 30 entries and overlap where several share one moment, and the history
 * has to drop the repeats without losing any. The tests also let requests fail, overtake each
 * other and be repeated.
 */
#include "pages/widgets/paged_history.h"
#include <gtest/gtest.h>
#include <QTest>

namespace {

struct Entry {
    QString id;
    // Milliseconds since 1970, as since() reads them, which is why a page here can say "Since 1
    // Jan 1970".
    qint64 at;
};

// A server that pages by time alone, as some do: entries of one moment come again.
struct History : HistoryOf<Entry> {
    QList<Entry> all;                        // the newest first
    std::optional<qint64> back;
    // Fails one fetch only: fetch empties it while handing it on.
    QString failure;
    int asked = 0;

    static Task<QList<Entry>> answer(QList<Entry> page, QString failure)
    {
        // Lets a test do something between the request and its answer.
        co_await pause(1);
        if (!failure.isEmpty())
            throw NetworkException(failure);
        co_return page;
    }
    Task<QList<Entry>> fetch(std::optional<Entry> last) override
    {
        ++asked;
        QList<Entry> page;
        // Includes the moment of the last entry. Of 95 entries the first page ends with 66 at
        // moment 33, so the second begins with 67 and 66 again and brings 28 new ones.
        for (const Entry &entry : all)
            if ((!last || entry.at < last->at + 1) && page.size() < 30)
                page << entry;
        co_return co_await answer(page, std::exchange(failure, {}));
    }
    std::optional<QDateTime> since() const override { return back ? std::optional(QDateTime::fromMSecsSinceEpoch(*back)) : std::nullopt; }

    void fill(int count)
    {
        all.clear();
        for (int i = count; i > 0; --i)
            all << Entry{QString::number(i), i / 2};         // two at each moment
    }
    void settle() { ASSERT_TRUE(QTest::qWaitFor([this] { return !isLoading(); })); }
};

}

TEST(PagedHistory, LosesNoEntryAndEnds)
{
    History history;
    history.fill(95);
    history.refresh();
    history.settle();
    EXPECT_EQ(history.entries().size(), 30);
    while (history.hasOlder()) {
        history.loadOlder();
        history.settle();
    }
    EXPECT_EQ(history.entries().size(), 95);
    history.fill(30);
    history.refresh();
    history.settle();
    EXPECT_TRUE(history.hasOlder()) << "a full page may have others after it";
    // Brings only entry 1 again, the single one at moment 0. A page without anything new is the
    // end.
    history.loadOlder();
    history.settle();
    EXPECT_FALSE(history.hasOlder());
    EXPECT_EQ(history.error(), "");
}

TEST(PagedHistory, GoesBackAsFarAsItShows)
{
    History history;
    history.fill(400);
    history.refresh();
    history.settle();
    EXPECT_EQ(history.asked, 1);
    EXPECT_EQ(history.countedSince(), "Since 1 Jan 1970");
    history.back = 130;                      // 140 entries
    history.fillBack();
    // Going back takes several fetches, so it waits for the entries themselves. Fewer than 200 of
    // the 400 show that it stopped soon after the limit.
    ASSERT_TRUE(QTest::qWaitFor([&] { return history.entries().last().at < 130; }));
    history.settle();
    EXPECT_LT(history.entries().size(), 200);
    EXPECT_EQ(history.countedSince(), "") << "all of this period is here";
}

TEST(PagedHistory, CatchingUpLeavesOlderEntriesWhereTheyAre)
{
    History history;
    history.fill(95);
    history.refresh();
    history.settle();
    history.loadOlder();
    history.settle();
    const QString oldest = history.entries().last().id;
    const qsizetype count = history.entries().size();
    history.all.prepend({"new", 99});
    history.catchUp();
    history.settle();
    EXPECT_EQ(history.entries().first().id, "new");
    EXPECT_EQ(history.entries().last().id, oldest);
    EXPECT_EQ(history.entries().size(), count + 1);
    while (history.hasOlder()) {
        history.loadOlder();
        history.settle();
    }
    EXPECT_EQ(history.entries().size(), 96) << "none twice, and none left out";

    // 40 new ones don't fit on a page of 30, so the page doesn't reach the entries already known.
    // Keeping those would hide a gap, and the list starts over.
    for (int i = 0; i < 40; ++i)
        history.all.prepend({"newer" + QString::number(i), 100 + i});
    history.catchUp();
    history.settle();
    EXPECT_EQ(history.entries().size(), 30) << "what lies between isn't known";
    history.refresh();
    history.settle();
    EXPECT_EQ(history.entries().size(), 30);
    EXPECT_TRUE(history.hasOlder());
}

TEST(PagedHistory, WhatIsAskedForMeanwhileFollowsAndWhatIsOvertakenIsIgnored)
{
    History history;
    history.fill(3);
    history.refresh();
    history.all.prepend({"new", 9});         // it was sent while the older answer was under way
    history.refresh();
    history.refresh();
    history.settle();
    EXPECT_EQ(history.entries().first().id, "new");
    // Three refreshes make two fetches: those asked for during the first are answered by one that
    // follows it.
    EXPECT_EQ(history.asked, 2);

    history.failure = "No connection";
    history.refresh();
    history.forget();                        // another customer
    EXPECT_FALSE(history.isLoading());
    history.refresh();
    history.settle();
    // Longer than the answer takes, so the failure of the forgotten request would have shown by
    // now.
    QTest::qWait(5);
    EXPECT_EQ(history.error(), "");
    EXPECT_EQ(history.entries().size(), 4);

    history.failure = "No connection";
    history.refresh();
    history.settle();
    EXPECT_EQ(history.error(), "No connection");
    EXPECT_EQ(history.entries().size(), 4) << "what was there still shows";
}

TEST(PagedHistory, TryingAgainRepeatsWhatFailed)
{
    History history;
    history.fill(40);
    history.refresh();
    history.settle();
    history.all.prepend({"new", 99});
    history.failure = "No internet connection.";
    history.refresh();
    history.settle();
    EXPECT_NE(history.error(), "");
    history.retry();
    history.settle();
    EXPECT_EQ(history.entries().first().id, "new");
    history.failure = "No internet connection.";
    history.loadOlder();
    history.settle();
    history.retry();
    history.settle();
    // 40 and the new one. This takes the older page, so retry repeated loadOlder and not the
    // refresh from before.
    EXPECT_EQ(history.entries().size(), 41);
}
