#pragma once
// How far staff have followed up a guest's rating. The ratings themselves are the board "gfb".
#include "features/orders/order_changes.h"

enum class FeedbackStatus { Fresh, Seen, Done };
QString feedbackStatusCode(FeedbackStatus status);
QString feedbackStatusLabel(FeedbackStatus status);
FeedbackStatus feedbackStatusFromCode(const QString &code);   // Fresh for what is no code

// An empty note is one, too: it takes the earlier one away.
QString markFeedback(Tx &tx, const QString &restaurantId, const QString &feedbackId, FeedbackStatus status, const std::optional<QString> &note);
