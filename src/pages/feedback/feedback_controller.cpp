/*
 * Turns the restaurant's guest ratings into figures, lists and texts for the feedback page, and
 * carries out what staff do about a single rating. The controller follows the ratings and the
 * site's slug; update() derives the summary and the filtered rows from them, and most getters read
 * that summary. Actions look a rating up by its id, copy it and hand the copy to a coroutine,
 * which stores changes through OrdersRepository. Coroutines hold the page by QPointer and test it
 * after a wait, since the page may close while a dialog or a store is under way.
 */
#include "pages/feedback/feedback_controller.h"
#include "core/clock.h"
#include "core/env.h"
#include "core/widgets/qml_type.h"
#include "features/orders/orders_repository.h"
#include "features/orders/shared_carts.h"
#include "features/setup/restaurant_form.h"
#include "features/website/site_settings.h"
#include "features/website/site_slug.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include "pages/dialogs/reach_customer.h"
#include "pages/security/pin_questions.h"
#include "pages/shell/navigation.h"
#include "pages/shell/user_interface.h"
#include "pages/website/qr_card_form.h"
#include <cmath>

TILLORA_QML_TYPE("Tillora.Pages", FeedbackController)
TILLORA_QML_TYPE("Tillora.Pages", RatingForm)
TILLORA_QML_TYPE("Tillora.Pages", ClosedLoopForm)

namespace {

const QString dot = QStringLiteral(" · ");

// Has a decimal point whatever the locale, and keeps the zero: 4.36 gives "4.4" and 4 gives "4.0".
QString oneDecimal(double average)
{
    return QString::number(average, 'f', 1);
}

// Toggles between the two ends of handling a rating: Done goes back to Seen, and every other
// status goes to Done. A fresh rating that is finished and taken up again therefore ends as Seen,
// not Fresh.
FeedbackStatus otherEnd(const GuestFeedback &rating)
{
    return rating.status == FeedbackStatus::Done ? FeedbackStatus::Seen : FeedbackStatus::Done;
}

// Shares are relative to the first tag, not to the sum, so the first gets 1: counts of 8, 4 and 2
// give 1, 0.5 and 0.25. This needs the largest count to stand first. With no tags the loop doesn't
// run, so front() isn't reached on an empty list.
QVariantList inOrder(const FeedbackSummary::Tags &tags, qsizetype most)
{
    QVariantList list;
    for (const auto &[code, count] : tags.first(std::min(most, tags.size())))
        list << QVariantMap{{"text", feedbackTagLabel(code)}, {"count", count}, {"share", double(count) / tags.front().second}, {"good", isPraise(code)}};
    return list;
}

QVariantList asValues(const QList<GuestFeedback> &ratings, const QDateTime &now)
{
    QVariantList list;
    for (const GuestFeedback &rating : ratings)
        list << QVariant::fromValue(RatingRow::of(rating, now));
    return list;
}

}

// Flattens a rating into display texts. Absent optional values become empty strings, so a row
// can't tell a missing note from an empty one. The age is fixed against the given time, which is
// why rows have to be built anew as time passes.
RatingRow RatingRow::of(const GuestFeedback &rating, const QDateTime &now)
{
    RatingRow row;
    row.id = rating.key;
    row.rating = rating.rating;
    row.name = rating.name;
    row.age = feedbackAge(rating.at, now);
    row.source = feedbackSource(rating);
    for (const QString &tag : rating.tags)
        row.tags << feedbackTagLabel(tag);
    row.comment = rating.text.value_or(QString());
    row.phone = rating.phone.value_or(QString());
    row.wantsCall = rating.wantsCall;
    row.status = feedbackStatusLabel(rating.status);
    row.note = rating.note.value_or(QString());
    row.noteBy = rating.noteBy.value_or(QString());
    return row;
}

void FeedbackController::start()
{
    m_isTouch = providers().get<UserInterface>()->isTouch();
    followRestaurant();
    // Ages and the 30-day figures depend on the clock as well as on the ratings.
    followMinutes();
    follow(m_site, siteSlugProvider(providers(), m_restaurantId));
    follow(m_ratings, guestFeedbackProvider(providers(), m_restaurantId));
    update();
}

QDateTime FeedbackController::now() const
{
    return providers().get<Clock>()->now();
}

// Rebuilds everything derived from m_ratings. The summary covers all ratings while the rows hold
// just those that match the filter, so choosing a filter leaves the figures alone. Both are in
// place before the base class does its own update.
void FeedbackController::update()
{
    m_summary = summarizeFeedback(*m_ratings, now());
    std::vector<RatingRow> rows;
    for (const GuestFeedback &rating : *m_ratings)
        if (matches(m_filter, rating))
            rows.push_back(RatingRow::of(rating, now()));
    m_rows.show(std::move(rows));
    RestaurantPage::update();
}

void FeedbackController::setFilter(int filter)
{
    m_filter = FeedbackFilter(filter);
    update();
}

// The position of a text becomes its value, and setFilter() casts that value straight to
// FeedbackFilter. The order of the texts must therefore follow the numbering of the enum. Touch
// devices also get counts on the first and last entries, such as "All · 12".
QVariantList FeedbackController::filters() const
{
    const QString wants = QStringLiteral("Wants a call"), all = QStringLiteral("All");
    const QStringList texts{m_isTouch ? all + dot + QString::number(m_summary.count) : all, "Unread" + dot + QString::number(m_summary.unreadCount), "1–3 ★", "With comment",
                            m_isTouch ? wants + dot + QString::number(std::ranges::count_if(*m_ratings, waitsForCall)) : wants};
    QVariantList list;
    for (const QString &text : texts)
        list << QVariantMap{{"value", int(list.size())}, {"text", text}};
    return list;
}

QString FeedbackController::whyEmpty() const
{
    return m_filter == FeedbackFilter::Unread || m_filter == FeedbackFilter::Call ? QStringLiteral("All caught up.") : QStringLiteral("Nothing here.");
}

// With 4 ratings all of them are returned; from 5 on the list is empty.
QVariantList FeedbackController::newest() const
{
    return m_ratings->size() < enough ? asValues(*m_ratings, now()) : QVariantList();
}

// At most three, in the order of m_ratings. waitingCount() uses the same test without the limit,
// so it can be larger than this list.
QVariantList FeedbackController::waiting() const
{
    QList<GuestFeedback> some;
    std::ranges::copy_if(*m_ratings, std::back_inserter(some), needsAttention);
    return asValues(some.first(std::min<qsizetype>(3, some.size())), now());
}

int FeedbackController::waitingCount() const
{
    return int(std::ranges::count_if(*m_ratings, needsAttention));
}

QString FeedbackController::average() const
{
    return oneDecimal(m_summary.average);
}

QString FeedbackController::from() const
{
    return QStringLiteral("from %1 rating%2").arg(m_summary.count).arg(m_summary.count == 1 ? "" : "s");
}

// Empty without ratings in the last 30 days, even if there are older ones. With both periods it
// reads like "Last 30 days 4.5 ★ · the 30 before 4.2 ★".
QString FeedbackController::recent() const
{
    if (!m_summary.recentAverage)
        return {};
    const QString now = "Last 30 days " + oneDecimal(*m_summary.recentAverage) + QStringLiteral(" ★");
    return m_summary.previousAverage ? now + dot + "the 30 before " + oneDecimal(*m_summary.previousAverage) + QStringLiteral(" ★") : now;
}

QVariantList FeedbackController::stars() const
{
    QVariantList list;
    for (int stars = 5; stars >= 1; --stars) {
        // Index 0 holds the one-star count, so five stars are read from index 4. With 32 of 128
        // ratings the share is 0.25; with no ratings at all it is 0 instead of a division by zero.
        const int count = m_summary.starCounts[size_t(stars - 1)];
        list << QVariantMap{{"text", QStringLiteral("%1★").arg(stars)}, {"count", count}, {"share", m_summary.count > 0 ? double(count) / m_summary.count : 0}, {"good", stars > 3}};
    }
    return list;
}

QVariantList FeedbackController::tags() const { return inOrder(m_summary.tagCounts, m_summary.tagCounts.size()); }
QVariantList FeedbackController::praise() const { return inOrder(m_summary.praise(), 4); }
QVariantList FeedbackController::complaints() const { return inOrder(m_summary.complaints(), 4); }

// Compares the last 30 days with the 30 before, and falls back to the average of all time when
// nobody rated recently.
QVariantMap FeedbackController::score() const
{
    const auto &recent = m_summary.recentAverage, &previous = m_summary.previousAverage;
    const double change = recent && previous ? *recent - *previous : 0;
    // Differences smaller than 0.05 count as no change. From 4.2 to 4.5 the direction is 1 and the
    // trend reads "▲ up from 4.2 the 30 days before"; from 4.42 to 4.44 it is 0.
    const int direction = change >= 0.05 ? 1 : change <= -0.05 ? -1 : 0;
    const QString before = previous ? oneDecimal(*previous) + " the 30 days before" : QString();
    // A direction of 0 also stands for a missing period, so both absences are tested first.
    // Otherwise a restaurant with nothing to compare would be told that it is the same as before.
    const QString trend = !recent ? QStringLiteral("No ratings in the last 30 days")
                        : !previous ? QStringLiteral("%1 ratings in 30 days").arg(m_summary.recentCount)
                        : direction > 0 ? QStringLiteral("▲ up from ") + before
                        : direction < 0 ? QStringLiteral("▼ down from ") + before : QStringLiteral("Same as the 30 days before");
    return {{"label", recent ? "Last 30 days" : "All time"}, {"value", oneDecimal(recent.value_or(m_summary.average))}, {"trend", trend}, {"direction", direction}};
}

QVariantList FeedbackController::weeks() const
{
    QVariantList list;
    for (const auto &average : m_summary.weeklyAverages)
        list << average.value_or(0);
    return list;
}

// Shares are taken of the three known sources together; ratings with another code are left out of
// the sum too.
QVariantList FeedbackController::sources() const
{
    struct Source {
        const char *code, *label;
    };
    constexpr Source known[] = {{"receipt", "Bill QR"}, {"table", "Table QR"}, {"qr", "Website"}};
    const auto countOf = [this](const char *code) {
        const auto found = std::ranges::find(m_summary.sourceCounts, QString::fromLatin1(code), &std::pair<QString, int>::first);
        return found == m_summary.sourceCounts.end() ? 0 : found->second;
    };
    int sum = 0;
    for (const Source &source : known)
        sum += countOf(source.code);
    QVariantList list;
    // A count above 0 means that the sum is above 0, so the division holds. Percentages are
    // rounded one by one and needn't add up to 100: three equal sources show 33% each, while their
    // shares stay exact.
    for (const Source &source : known)
        if (const int count = countOf(source.code); count > 0)
            list << QVariantMap{{"text", QStringLiteral("%1 %2%").arg(source.label).arg(std::lround(100.0 * count / sum))}, {"share", double(count) / sum}, {"kind", source.code}};
    return list;
}

bool FeedbackController::wantsBillQr() const
{
    return can("settings") && restaurant() && !flagAt(groupAt(restaurant()->settings, "bl"), "fb");
}

// No steps until the restaurant is known. The first one is done only when the site, its QR menu
// and the ratings are all on.
QVariantList FeedbackController::steps() const
{
    if (!restaurant())
        return {};
    const bool isThere = hasSite() && qrOn(*restaurant(), "on") && isOn(), isOnBills = flagAt(groupAt(restaurant()->settings, "bl"), "fb");
    return {QVariantMap{{"text", "Guest feedback on your QR menu website"}, {"done", isThere}},
            QVariantMap{{"text", "Feedback QR on printed bills (Billing settings)"}, {"done", isOnBills}},
            QVariantMap{{"text", "Your Google review link, to send happy guests there"}, {"done", googleReviewLink(*restaurant()).has_value()}}};
}

// The pointer leads into m_ratings and holds only until that list changes. Whoever waits for
// something must copy the rating first, as the coroutines here do by taking it by value. An
// unknown id gives nullptr, and the actions then do nothing.
const GuestFeedback *FeedbackController::ratingWith(const QString &id) const
{
    const auto found = std::ranges::find(*m_ratings, id, &GuestFeedback::key);
    return found == m_ratings->end() ? nullptr : &*found;
}

void FeedbackController::see(const QString &ratingId)
{
    // A coroutine lambda must not capture here: the closure is gone when see() returns, while
    // parameters are copied into the coroutine's frame. The test for Fresh below keeps ratings
    // that were already seen from being stored again.
    const auto mark = [](std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString id) -> Task<> { co_await orders->change(restaurantId, seeFeedback, id); };
    if (const GuestFeedback *rating = ratingWith(ratingId); rating && rating->status == FeedbackStatus::Fresh)
        launch(mark(providers().get<OrdersRepository>(), m_restaurantId, ratingId));
}

void FeedbackController::call(const QString &ratingId)
{
    if (const GuestFeedback *rating = ratingWith(ratingId))
        launch(reach(this, *rating, callPhone));
}

void FeedbackController::chat(const QString &ratingId)
{
    if (const GuestFeedback *rating = ratingWith(ratingId))
        launch(reach(this, *rating, chatWith));
}

// Shared by call() and chat(), which differ only in the function passed as how. The rating is
// marked as seen first, and the guest is contacted only if the page is still there afterwards.
Task<> FeedbackController::reach(QPointer<FeedbackController> self, GuestFeedback rating, void (*how)(const QObject *page, const std::optional<QString> &phone))
{
    co_await self->providers().get<OrdersRepository>()->change(self->m_restaurantId, seeFeedback, rating.key);
    if (self)
        how(self, rating.phone);
}

void FeedbackController::note(const QString &ratingId)
{
    if (const GuestFeedback *rating = ratingWith(ratingId))
        launch(askNote(this, *rating));
}

Task<> FeedbackController::askNote(QPointer<FeedbackController> self, GuestFeedback rating)
{
    // Fetched before the question is asked, so that a note can be stored even if the page closes
    // meanwhile. It is then stored as typed, because merging needs the page's current ratings. An
    // unchanged note isn't stored.
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    const TextPrompt question{.title = QStringLiteral("Note"), .label = QStringLiteral("What was done (only staff see it)"), .initial = rating.note.value_or(QString()), .maxLines = 3};
    const auto note = co_await askForText(self, question);
    if (note && *note != question.initial)
        co_await orders->change(restaurantId, noteFeedback, rating.key, self ? self->withNoteOf(rating, *note) : *note);
}

void FeedbackController::finish(const QString &ratingId)
{
    if (const GuestFeedback *rating = ratingWith(ratingId))
        mark(ratingId, otherEnd(*rating));
}

void FeedbackController::mark(const QString &ratingId, FeedbackStatus status)
{
    const auto store = [](std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString id, FeedbackStatus status) -> Task<> {
        // The empty optional means that no note comes with this change of status.
        co_await orders->change(restaurantId, markFeedback, id, status, std::optional<QString>());
    };
    launch(store(providers().get<OrdersRepository>(), m_restaurantId, ratingId, status));
}

void FeedbackController::open(const QString &ratingId)
{
    if (const GuestFeedback *rating = ratingWith(ratingId))
        launch(show(this, *rating));
}

// Marks the rating as seen, shows its sheet and acts on the answer. The copy keeps the status from
// before it was marked, and "done" is decided by that copy: a rating opened as Done goes back to
// Seen. After "call" or "chat" the sheet about the outcome follows; "note" leads straight to it.
Task<> FeedbackController::show(QPointer<FeedbackController> self, GuestFeedback rating)
{
    co_await self->providers().get<OrdersRepository>()->change(self->m_restaurantId, seeFeedback, rating.key);
    if (!self)
        co_return;
    const auto wanted = co_await askForm<QString>(self, QStringLiteral("RatingSheet"), new RatingForm(RatingRow::of(rating, self->now())));
    if (!wanted || !self)
        co_return;
    if (*wanted == u"done") {
        self->mark(rating.key, otherEnd(rating));
        co_return;
    }
    if (*wanted == u"call")
        callPhone(self, rating.phone);
    else if (*wanted == u"chat")
        chatWith(self, rating.phone);
    co_await closeLoop(self, rating);
}

// A colleague may have written one since it was opened here.
QString FeedbackController::withNoteOf(const GuestFeedback &seen, const QString &text) const
{
    // Three texts go into the merge: the note as it stands now, the one this person started from,
    // and what they wrote. If the rating has left the list there is nothing to merge with, and
    // their text stands.
    const GuestFeedback *now = ratingWith(seen.key);
    return now ? mergedNote(now->note.value_or(QString()), seen.note.value_or(QString()), text) : text;
}

Task<> FeedbackController::closeLoop(QPointer<FeedbackController> self, GuestFeedback rating)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    auto loop = co_await askForm<ClosedLoop>(self, QStringLiteral("ClosedLoopSheet"), new ClosedLoopForm(RatingRow::of(rating, self->now())));
    // The form leaves the note out when nothing was edited, so an untouched note is neither merged
    // nor written back.
    if (loop && loop->note && self)
        loop->note = self->withNoteOf(rating, *loop->note);
    // Done takes the note along in the same change. Without Done only an edited note is stored,
    // and a form closed without an answer stores nothing.
    if (loop && loop->isDone)
        co_await orders->change(restaurantId, markFeedback, rating.key, FeedbackStatus::Done, loop->note);
    else if (loop && loop->note)
        co_await orders->change(restaurantId, noteFeedback, rating.key, *loop->note);
}

// Ratings need a website whose QR menu is on. If either is lacking, nothing is saved and the page
// is asked to lead to the site's settings instead.
void FeedbackController::turnOn()
{
    if (restaurant() && hasSite() && qrOn(*restaurant(), "on"))
        launch(letRate(this));
    else
        emit siteWanted();
}

Task<> FeedbackController::letRate(QPointer<FeedbackController> self)
{
    co_await saveRestaurantSettings(self->providers(), self->m_restaurantId, {{"qr.fb", 1}});
    if (self)
        showToast(self, QStringLiteral("Guests can rate their visit"), ToastKind::Success);
}

void FeedbackController::setUpBills()
{
    launch(openBilling(this));
}

Task<> FeedbackController::openBilling(QPointer<FeedbackController> self)
{
    // The page is tested after the PIN was answered, as it may have closed during the question.
    if (co_await requirePin(self, PinAction::Settings) && self)
        self->providers().get<Navigation>()->push(QStringLiteral("BillingSettingsPage"), {{"restaurantId", self->m_restaurantId}});
}

void FeedbackController::showQr()
{
    showQrCard(this, m_restaurantId, QrCardOf::Rating);
}

void FeedbackController::openSite()
{
    const QString address = providers().get<Env>()->guestSite(*m_site, QStringLiteral("/f"));
    openOrCopy(this, QUrl(address), address, QStringLiteral("No browser opens here. The link is copied."));
}

QString ClosedLoopForm::title() const
{
    // Only the part before the first space: "Ravi Kumar" gives "Ravi".
    return "How did it go with " + m_row.name.section(' ', 0, 0) + '?';
}

QString ClosedLoopForm::subtitle() const
{
    QStringList parts{QStringLiteral("%1★").arg(m_row.rating), m_row.source, m_row.age};
    // Without this an empty source would leave two separators in a row.
    parts.removeAll(QString());
    return parts.join(dot);
}

void ClosedLoopForm::setText(const QString &text)
{
    m_draft.text = text;
    emit changed();
}

// Takes the action out if it was there and adds it otherwise. One that is turned off and on again
// moves to the end of the list.
void ClosedLoopForm::turn(const QString &action)
{
    if (!m_draft.done.removeOne(action))
        m_draft.done << action;
    emit changed();
}

#include "moc_feedback_controller.cpp"
