/*
 * Turns a restaurant's rating documents into records and passes on how far staff have followed
 * them up. Both list functions decode through fromData() and sort by time, the latest first. The
 * two marking functions read the stored status in the caller's transaction before they call
 * markFeedback(), so they go on from the current state and not from what a screen still shows.
 */
#include "features/feedback/guest_feedback.h"
#include "core/guest_text.h"
#include "features/orders/boards.h"
#include <algorithm>

static QList<GuestFeedback> allFeedback(Tx &tx, const QString &restaurantId)
{
    QList<GuestFeedback> all;
    for (const auto &document : boardNow(tx, restaurantId, DocKind::rating))
        all << GuestFeedback::fromData(fromJsonText(document.key()), membersOf(&document.value()));
    std::ranges::sort(all, std::greater(), &GuestFeedback::at);
    return all;
}

GuestFeedback GuestFeedback::fromData(const QString &key, const JsonObject &data)
{
    // Only absent fields are filled in here, no rating is refused. The stars are clamped before
    // the cast to int, so a huge number cannot wrap: 9 becomes 5, and a missing rating counts as 0
    // and becomes 1.
    return {.key = key,
            .rating = int(std::clamp(wholeAt(data, "r").value_or(0), qint64(1), qint64(5))),
            .name = guestText(textAt(data, "n").value_or(QString())),
            .at = wholeAt(data, "at").value_or(0),
            .tags = readEach(elementsOf(memberOf(data, "tg")), textOf),
            .text = guestText(textAt(data, "tx")),
            .phone = guestText(textAt(data, "ph")),
            .wantsCall = flagAt(data, "ok"),
            .source = textAt(data, "src").value_or(QStringLiteral("qr")),
            .bill = textAt(data, "b"),
            .table = textAt(data, "t"),
            .status = feedbackStatusFromCode(textAt(data, "s").value_or(QString())),
            .note = textAt(data, "nt"),
            .noteBy = textAt(data, "sb")};
}

QString stars(int rating)
{
    // Counts on a rating of 0 to 5, which fromData() ensures: 3 gives three filled and two empty
    // stars.
    return QStringLiteral("★").repeated(rating) + QStringLiteral("☆").repeated(5 - rating);
}

QList<GuestFeedback> freshFeedback(Tx &tx, const QString &restaurantId, qint64 oldest)
{
    QList<GuestFeedback> fresh;
    JsonReader reader;
    eachDocOfKind(tx, restaurantId, DocKind::rating, [&](const DocView &doc) {
        const JsonObject &data = reader.readObject(doc.data);
        // Time and status are checked on the raw data, so only matching ratings are decoded in
        // full. Without a time a rating counts as 0 and is left out for every `oldest` above that.
        if (wholeAt(data, "at").value_or(0) >= oldest && feedbackStatusFromCode(textAt(data, "s").value_or(QString())) == FeedbackStatus::Fresh)
            fresh << GuestFeedback::fromData(doc.id(), data);
    });
    std::ranges::sort(fresh, std::greater(), &GuestFeedback::at);
    return fresh;
}

static FeedbackStatus statusNow(Tx &tx, const QString &restaurantId, const QString &feedbackId)
{
    return feedbackStatusFromCode(textAt(boardDocNow(tx, restaurantId, DocKind::rating, feedbackId), "s").value_or(QString()));
}

QString seeFeedback(Tx &tx, const QString &restaurantId, const QString &feedbackId)
{
    // Only a fresh rating is marked, so a status that is already further on is not set back to
    // seen.
    const bool isFresh = statusNow(tx, restaurantId, feedbackId) == FeedbackStatus::Fresh;
    return isFresh ? markFeedback(tx, restaurantId, feedbackId, FeedbackStatus::Seen, {}) : QString();
}

QString noteFeedback(Tx &tx, const QString &restaurantId, const QString &feedbackId, const QString &note)
{
    const FeedbackStatus now = statusNow(tx, restaurantId, feedbackId);
    // Writing a note implies having looked, so fresh becomes seen. Every other status is passed on
    // as it is.
    return markFeedback(tx, restaurantId, feedbackId, now == FeedbackStatus::Fresh ? FeedbackStatus::Seen : now, note);
}

std::shared_ptr<Live<QList<GuestFeedback>>> guestFeedbackProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::rating, allFeedback);
}
