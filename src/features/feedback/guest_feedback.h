#pragma once
// What guests say of their visit on the restaurant's website. Staff only mark how far they have followed it up.
#include "core/providers.h"
#include "features/feedback/feedback_marks.h"

struct GuestFeedback {
    QString key;
    int rating = 1;                          // stars, 1 to 5
    QString name = {};
    qint64 at = 0;                           // milliseconds
    QStringList tags = {};                   // codes of what they liked or missed
    std::optional<QString> text = {}, phone = {};
    bool wantsCall = false;
    QString source = QStringLiteral("qr");   // "receipt", "table" or "qr"
    std::optional<QString> bill = {}, table = {};
    FeedbackStatus status = FeedbackStatus::Fresh;
    std::optional<QString> note = {}, noteBy = {};

    static GuestFeedback fromData(const QString &key, const JsonObject &data);
    bool operator==(const GuestFeedback &) const = default;
};

QString stars(int rating);                   // "★★★☆☆"
QList<GuestFeedback> freshFeedback(Tx &tx, const QString &restaurantId, qint64 oldest);   // that nobody has looked at yet, since that moment

// Each goes on from how far it is by now: a colleague may have finished it while somebody still reads it.
QString seeFeedback(Tx &tx, const QString &restaurantId, const QString &feedbackId);   // empty: somebody had seen it
QString noteFeedback(Tx &tx, const QString &restaurantId, const QString &feedbackId, const QString &note);

std::shared_ptr<Live<QList<GuestFeedback>>> guestFeedbackProvider(Providers &providers, const QString &restaurantId);   // the newest first
