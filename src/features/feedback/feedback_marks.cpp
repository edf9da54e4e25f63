/*
 * Turns the follow-up status of a guest's rating into codes and labels, and queues a change of it
 * together with the staff's note. The change goes through queueOrderChange() in the caller's
 * transaction.
 */
#include "features/feedback/feedback_marks.h"
#include "features/orders/boards.h"
#include "core/enum_names.h"

// Both lists follow the order of the enum, so a new status needs its place in each.
static constexpr EnumNames<FeedbackStatus, 3> codes{{"n", "s", "d"}}, labels{{"New", "Seen", "Done"}};

QString feedbackStatusCode(FeedbackStatus status)
{
    return codes[status];
}

QString feedbackStatusLabel(FeedbackStatus status)
{
    return labels[status];
}

FeedbackStatus feedbackStatusFromCode(const QString &code)
{
    return codes.find(code).value_or(FeedbackStatus::Fresh);
}

QString markFeedback(Tx &tx, const QString &restaurantId, const QString &feedbackId, FeedbackStatus status, const std::optional<QString> &note)
{
    JsonObject details{{"s", jsonText(feedbackStatusCode(status))}};
    putText(details, "nt", note);
    // "was" holds the note as known here at this moment, or an empty text if there is none.
    if (note)                                // others may write one, too, before this is sent
        details["was"] = jsonText(textAt(boardDocNow(tx, restaurantId, DocKind::rating, feedbackId), "nt").value_or(QString()));
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::rating, .op = QStringLiteral("mark"), .docId = feedbackId, .details = std::move(details)});
}
