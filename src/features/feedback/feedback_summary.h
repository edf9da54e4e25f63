#pragma once
// What the ratings say together, and how each is told.
#include "features/feedback/guest_feedback.h"
#include <array>

struct Restaurant;

enum class FeedbackFilter { All, Unread, Low, Comments, Call };
bool matches(FeedbackFilter filter, const GuestFeedback &rating);
bool needsAttention(const GuestFeedback &rating);                    // an unhappy guest, not yet followed up
bool waitsForCall(const GuestFeedback &rating);

QString feedbackTagLabel(const QString &code);
bool isPraise(const QString &tag);

struct FeedbackSummary {
    using Tags = QList<std::pair<QString, int>>;                     // a code, and how often it was picked

    int count = 0, recentCount = 0, unreadCount = 0;                 // recent: of the last 30 days
    double average = 0;
    std::optional<double> recentAverage = {}, previousAverage = {};  // previous: of the 30 days before
    std::array<std::optional<double>, 8> weeklyAverages = {};        // this week's last
    std::array<int, 5> starCounts = {};                              // one star first
    QList<std::pair<QString, int>> sourceCounts = {};
    Tags tagCounts = {};                                             // the most frequent first

    Tags praise() const;
    Tags complaints() const;
    bool operator==(const FeedbackSummary &) const = default;
};
FeedbackSummary summarizeFeedback(const QList<GuestFeedback> &ratings, const QDateTime &now);

QString feedbackSource(const GuestFeedback &rating);                 // "Bill SR-12", "Table T4"; may be empty
QString feedbackAge(qint64 at, const QDateTime &now);                // "12 min ago"; at: milliseconds
bool feedbackOn(const Restaurant &restaurant);

// A note of what was done for the guest: some of the usual, in their order, and what else there is to say.
struct FollowUp {
    static const QStringList &actions();
    QStringList done = {};
    QString text = {};

    static FollowUp fromNote(const QString &note);
    QString note() const;
    bool operator==(const FollowUp &) const = default;
};
