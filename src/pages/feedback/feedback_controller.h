#pragma once
// What guests say of their visit: the figures, the list, and what staff do about each rating.
#include "core/widgets/row_list.h"
#include "features/feedback/feedback_summary.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

struct RatingRow {
    Q_GADGET
    Q_PROPERTY(QString ratingId MEMBER id FINAL)
    Q_PROPERTY(int rating MEMBER rating FINAL)                               // stars
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString age MEMBER age FINAL)
    Q_PROPERTY(QString source MEMBER source FINAL)                           // "Table T4"; may be empty
    Q_PROPERTY(QStringList tags MEMBER tags FINAL)
    Q_PROPERTY(QString comment MEMBER comment FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(bool wantsCall MEMBER wantsCall FINAL)
    Q_PROPERTY(QString status MEMBER status FINAL)                           // "New", "Seen", "Done"
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString noteBy MEMBER noteBy FINAL)
public:
    QString id;
    int rating = 0;
    QString name, age, source;
    QStringList tags;
    QString comment, phone;
    bool wantsCall = false;
    QString status;
    QString note, noteBy;

    static RatingRow of(const GuestFeedback &rating, const QDateTime &now);
    const QString &key() const { return id; }
    bool operator==(const RatingRow &) const = default;
};

class FeedbackController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool allowed READ isAllowed NOTIFY changed FINAL)
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(QString failure READ failure NOTIFY changed FINAL)
    Q_PROPERTY(bool on READ isOn NOTIFY changed FINAL)                       // guests can rate their visit
    Q_PROPERTY(bool mayTurnOn READ mayTurnOn NOTIFY changed FINAL)
    Q_PROPERTY(bool hasSite READ hasSite NOTIFY changed FINAL)
    Q_PROPERTY(bool wantsBillQr READ wantsBillQr NOTIFY changed FINAL)       // bills don't print it yet, and this person could change that
    Q_PROPERTY(QVariant steps READ steps NOTIFY changed FINAL)               // to the first ratings: {text, done}
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)
    Q_PROPERTY(int unread READ unread NOTIFY changed FINAL)
    Q_PROPERTY(int filter READ filter WRITE setFilter NOTIFY changed FINAL)
    Q_PROPERTY(QVariant filters READ filters NOTIFY changed FINAL)           // {value, text}
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)          // the list
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(QVariant newest READ newest NOTIFY changed FINAL)             // RatingRow: all, while they are few
    Q_PROPERTY(QVariant waiting READ waiting NOTIFY changed FINAL)           // the first of the unhappy guests
    Q_PROPERTY(int waitingCount READ waitingCount NOTIFY changed FINAL)

    Q_PROPERTY(QString average READ average NOTIFY changed FINAL)            // "4.4"
    Q_PROPERTY(QString from READ from NOTIFY changed FINAL)                  // "from 128 ratings"
    Q_PROPERTY(QString recent READ recent NOTIFY changed FINAL)
    Q_PROPERTY(QVariant stars READ stars NOTIFY changed FINAL)               // {text, count, share, good}, the best first
    Q_PROPERTY(QVariant tags READ tags NOTIFY changed FINAL)                 // {text, count, good}
    Q_PROPERTY(QVariant praise READ praise NOTIFY changed FINAL)             // the first of them: {text, count, share}
    Q_PROPERTY(QVariant complaints READ complaints NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap score READ score NOTIFY changed FINAL)            // {label, value, trend, direction}
    Q_PROPERTY(QVariant weeks READ weeks NOTIFY changed FINAL)               // averages, this week's last; 0: nobody rated
    Q_PROPERTY(QVariant sources READ sources NOTIFY changed FINAL)           // {text, share, kind}
public:
    static constexpr int enough = 5;         // ratings before an average says something

    using RestaurantPage::RestaurantPage;
    bool isAllowed() const { return can("feedback"); }
    bool isReady() const { return m_ratings.isReady(); }
    QString failure() const { return m_ratings.failure(); }
    bool isOn() const { return restaurant() && feedbackOn(*restaurant()); }
    bool mayTurnOn() const { return can("site"); }
    bool hasSite() const { return !m_site->isEmpty(); }
    bool wantsBillQr() const;
    QVariantList steps() const;
    int count() const { return m_summary.count; }
    int unread() const { return m_summary.unreadCount; }
    int filter() const { return int(m_filter); }
    void setFilter(int filter);
    QVariantList filters() const;
    QString whyEmpty() const;
    QAbstractItemModel *rows() { return &m_rows; }
    QVariantList newest() const;
    QVariantList waiting() const;
    int waitingCount() const;
    QString average() const;
    QString from() const;
    QString recent() const;
    QVariantList stars() const;
    QVariantList tags() const;
    QVariantList praise() const;
    QVariantList complaints() const;
    QVariantMap score() const;
    QVariantList weeks() const;
    QVariantList sources() const;

    Q_INVOKABLE void see(const QString &ratingId);
    Q_INVOKABLE void call(const QString &ratingId);
    Q_INVOKABLE void chat(const QString &ratingId);
    Q_INVOKABLE void note(const QString &ratingId);
    Q_INVOKABLE void finish(const QString &ratingId);                        // or take it up again
    Q_INVOKABLE void open(const QString &ratingId);                          // with all that can be done about it
    Q_INVOKABLE void turnOn();
    Q_INVOKABLE void setUpBills();                                           // that they print the code
    Q_INVOKABLE void showQr();
    Q_INVOKABLE void openSite();                                             // what guests see

signals:
    void siteWanted();                                                       // its settings: ratings need the website

protected:
    void start() override;
    void update() override;

private:
    QDateTime now() const;
    const GuestFeedback *ratingWith(const QString &id) const;
    void mark(const QString &ratingId, FeedbackStatus status);
    static Task<> reach(QPointer<FeedbackController> self, GuestFeedback rating, void (*how)(const QObject *page, const std::optional<QString> &phone));
    static Task<> askNote(QPointer<FeedbackController> self, GuestFeedback rating);
    static Task<> show(QPointer<FeedbackController> self, GuestFeedback rating);
    QString withNoteOf(const GuestFeedback &seen, const QString &text) const;
    static Task<> closeLoop(QPointer<FeedbackController> self, GuestFeedback rating);
    static Task<> openBilling(QPointer<FeedbackController> self);
    static Task<> letRate(QPointer<FeedbackController> self);

    bool m_isTouch = false;
    Shown<QList<GuestFeedback>> m_ratings;
    Shown<QString> m_site;
    FeedbackFilter m_filter = FeedbackFilter::All;
    FeedbackSummary m_summary;
    RowList<RatingRow> m_rows;
};

// One rating, as it was when it was opened. Answers with what to do: "call", "chat", "note" or "done".
class RatingForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QVariant rating READ rating CONSTANT FINAL)                   // a RatingRow
public:
    explicit RatingForm(RatingRow row) : m_row(std::move(row)) {}
    QVariant rating() const { return QVariant::fromValue(m_row); }

private:
    const RatingRow m_row;
};

// What was done for a guest. Answers with the note, if the person has changed it, and whether that was all.
struct ClosedLoop {
    std::optional<QString> note;
    bool isDone = false;
};
Q_DECLARE_METATYPE(ClosedLoop)

class ClosedLoopForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString subtitle READ subtitle CONSTANT FINAL)
    Q_PROPERTY(QStringList actions READ actions CONSTANT FINAL)
    Q_PROPERTY(QVariant done READ done NOTIFY changed FINAL)                 // of them
    Q_PROPERTY(QString text READ text WRITE setText NOTIFY changed FINAL)
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
public:
    explicit ClosedLoopForm(RatingRow row) : m_row(std::move(row)), m_opened(FollowUp::fromNote(m_row.note)), m_draft(m_opened) {}
    QString title() const;
    QString subtitle() const;
    QStringList actions() const { return FollowUp::actions(); }
    QStringList done() const { return m_draft.done; }
    QString text() const { return m_draft.text; }
    void setText(const QString &text);
    bool isUnsaved() const { return !(m_draft == m_opened); }
    Q_INVOKABLE void turn(const QString &action);
    Q_INVOKABLE void save(bool isDone) { emit answered(QVariant::fromValue(ClosedLoop{isUnsaved() ? std::optional(m_draft.note()) : std::nullopt, isDone})); }

signals:
    void changed();

private:
    const RatingRow m_row;
    const FollowUp m_opened;
    FollowUp m_draft;
};
