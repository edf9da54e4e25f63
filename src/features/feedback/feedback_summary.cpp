/*
 * Works out what staff see of guests' ratings: which need attention, how averages, stars, sources
 * and tags add up, and what was done about each. summarizeFeedback() goes through the ratings once
 * and fills a FeedbackSummary, whose praise() and complaints() later split its tags by the table
 * here. FollowUp reads a note as ticked actions plus free text and writes it back in the same
 * form.
 */
#include "features/feedback/feedback_summary.h"
#include "core/sort_stably.h"
#include "features/website/site_settings.h"
#include <QDateTime>
#include <algorithm>

namespace {

// Joins and splits the parts of a note, so changing it would make FollowUp::fromNote() misread the
// notes already saved.
const QString dot = QStringLiteral(" · ");

struct Tag {
    const char *code, *label;
    bool isPraise = false;
};
constexpr Tag tags[] = {
    {"slow", "Slow service"}, {"cold", "Food was cold"}, {"taste", "Taste"}, {"portion", "Portion size"}, {"price", "Price"},
    {"clean", "Cleanliness"}, {"staff", "Staff behaviour"}, {"order", "Wrong order"}, {"other", "Something else"},
    {"tasty", "Tasty food", true}, {"fast", "Quick service", true}, {"friendly", "Friendly staff", true},
    {"ambience", "Ambience", true}, {"value", "Value for money", true}, {"hygiene", "Clean & hygienic", true},
};

const Tag *tagWith(const QString &code)
{
    const auto found = std::ranges::find_if(tags, [&](const Tag &tag) { return code == QLatin1String(tag.code); });
    return found == std::end(tags) ? nullptr : found;
}

// Keeps "no ratings" apart from a number: value() is empty until something was added, which also
// avoids dividing by zero.
class Mean {
public:
    void add(int value) { m_sum += value; ++m_count; }
    int count() const { return m_count; }
    std::optional<double> value() const { return m_count > 0 ? std::optional(double(m_sum) / m_count) : std::nullopt; }

private:
    int m_sum = 0, m_count = 0;
};

// New keys go to the end, so the list keeps the order in which they were first met.
void countOne(QList<std::pair<QString, int>> &counts, const QString &key)
{
    const auto found = std::ranges::find(counts, key, &std::pair<QString, int>::first);
    if (found == counts.end())
        counts.append({key, 1});
    else
        ++found->second;
}

}

bool needsAttention(const GuestFeedback &rating)
{
    return rating.rating <= 3 && rating.status != FeedbackStatus::Done;
}

bool waitsForCall(const GuestFeedback &rating)
{
    return rating.wantsCall && rating.status != FeedbackStatus::Done;
}

bool matches(FeedbackFilter filter, const GuestFeedback &rating)
{
    switch (filter) {
    case FeedbackFilter::All: return true;
    case FeedbackFilter::Unread: return rating.status == FeedbackStatus::Fresh;
    case FeedbackFilter::Low: return rating.rating <= 3;
    case FeedbackFilter::Comments: return rating.text.has_value();
    case FeedbackFilter::Call: return waitsForCall(rating);
    }
    return false;
}

QString feedbackTagLabel(const QString &code)
{
    const Tag *tag = tagWith(code);
    return tag ? QString::fromUtf8(tag->label) : code;
}

bool isPraise(const QString &code)
{
    const Tag *tag = tagWith(code);
    return tag && tag->isPraise;
}

FeedbackSummary::Tags FeedbackSummary::praise() const
{
    Tags some = tagCounts;
    some.removeIf([](const auto &tag) { return !isPraise(tag.first); });
    return some;
}

// A code that isn't in the table is no praise, so it is listed here, with the code itself as its
// label.
FeedbackSummary::Tags FeedbackSummary::complaints() const
{
    Tags some = tagCounts;
    some.removeIf([](const auto &tag) { return isPraise(tag.first); });
    return some;
}

// Whole days, cut towards now: a guest's clock may run ahead.
FeedbackSummary summarizeFeedback(const QList<GuestFeedback> &ratings, const QDateTime &now)
{
    constexpr qint64 day = 24 * 3'600'000;
    FeedbackSummary summary;
    Mean all, recent, previous;
    std::array<Mean, 8> weeks;
    for (const GuestFeedback &rating : ratings) {
        // Cutting towards zero puts a rating from a few hours ahead into day 0. Six days ago is
        // week 0, seven days ago week 1.
        const qint64 days = (now.toMSecsSinceEpoch() - rating.at) / day, week = days / 7;
        all.add(rating.rating);
        // The oldest of the eight weeks comes first: week 7 goes to place 0, the current one to
        // place 7.
        if (week >= 0 && week < 8)
            weeks[size_t(7 - week)].add(rating.rating);
        // Days up to 29 are recent, 30 to 59 previous; older ones count only in the overall
        // figures.
        if (days < 60)
            (days < 30 ? recent : previous).add(rating.rating);
        // One star is at place 0, so a rating must be at least 1.
        ++summary.starCounts[size_t(rating.rating - 1)];
        summary.unreadCount += rating.status == FeedbackStatus::Fresh;
        countOne(summary.sourceCounts, rating.source);
        for (const QString &tag : rating.tags)
            countOne(summary.tagCounts, tag);
    }
    // Tags with equal counts stay in the order in which they were first met.
    sortStably(summary.tagCounts.begin(), summary.tagCounts.end(), [](const auto &one, const auto &other) { return one.second > other.second; });
    summary.count = all.count();
    summary.average = all.value().value_or(0);
    summary.recentCount = recent.count();
    summary.recentAverage = recent.value();
    summary.previousAverage = previous.value();
    std::ranges::transform(weeks, summary.weeklyAverages.begin(), &Mean::value);
    return summary;
}

QString feedbackSource(const GuestFeedback &rating)
{
    return rating.bill ? "Bill " + *rating.bill : rating.table ? "Table " + *rating.table : QString();
}

// A time ahead of now, or under a minute ago, reads "1 min ago"; 90 minutes read "1 h ago", and
// from 24 hours on the date is shown.
QString feedbackAge(qint64 at, const QDateTime &now)
{
    const qint64 minutes = (now.toMSecsSinceEpoch() - at) / 60'000, hours = minutes / 60;
    if (minutes < 60)
        return QStringLiteral("%1 min ago").arg(std::max(1LL, minutes));
    return hours < 24 ? QStringLiteral("%1 h ago").arg(hours) : QDateTime::fromMSecsSinceEpoch(at).toString(QStringLiteral("d/M/yyyy"));
}

bool feedbackOn(const Restaurant &restaurant)
{
    return qrOn(restaurant, "fb");
}

const QStringList &FollowUp::actions()
{
    // These words are themselves what a note stores. If one is reworded, older notes show it as
    // free text.
    static const QStringList all{"Apologised", "Gave a coupon", "Refunded", "Invited back", "No answer"};
    return all;
}

FollowUp FollowUp::fromNote(const QString &note)
{
    FollowUp followUp;
    QStringList rest;
    // "Refunded · Will come again" gives one action and the text "Will come again". Unknown parts
    // are joined again, so a text with the separator in it stays whole.
    for (const QString &part : note.split(dot))
        (actions().contains(part) ? followUp.done : rest) << part;
    followUp.text = rest.join(dot);
    return followUp;
}

QString FollowUp::note() const
{
    QStringList parts;
    // Goes by the list and not by the order of ticking, so the same choice always gives the same
    // note.
    for (const QString &action : actions())
        if (done.contains(action))
            parts << action;
    if (const QString said = text.trimmed(); !said.isEmpty())
        parts << said;
    return parts.join(dot);
}
