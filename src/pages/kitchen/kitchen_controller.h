#pragma once
// The kitchen display: what is new, cooking, ready and served, and what a cook's taps do.
#include "core/widgets/row_list.h"
#include "features/delivery/deliveries.h"
#include "features/kitchen/kitchen_alerts.h"
#include "features/kitchen/kitchen_tickets.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/forms/restaurant_page.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

struct KitchenRow {
    Q_GADGET
    Q_PROPERTY(QVariantMap ticket MEMBER ticket FINAL)
public:
    QString id;
    QVariantMap ticket;                      // ticketId, label, detail, age, tone, note, delivery, qr, bag, dishes, others, all (empty: nothing can be done), late …
    const QString &key() const { return id; }
    bool operator==(const KitchenRow &) const = default;
};

class KitchenController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(QString restaurantName READ restaurantName NOTIFY changed FINAL)
    Q_PROPERTY(QString place READ place NOTIFY changed FINAL)                           // with its chosen station: "Annapurna · Bar"
    Q_PROPERTY(bool isOwner READ isOwner NOTIFY changed FINAL)
    Q_PROPERTY(bool counterShown MEMBER m_showsCounter WRITE setCounterShown NOTIFY changed FINAL)
    Q_PROPERTY(QString station READ station WRITE setStation NOTIFY changed FINAL)      // empty: all
    Q_PROPERTY(QVariant stations READ stations NOTIFY changed FINAL)                    // value, text; none where there is only one
    Q_PROPERTY(int stage MEMBER m_stage WRITE setStage NOTIFY changed FINAL)            // where only one shows
    Q_PROPERTY(QVariant stages READ stages NOTIFY changed FINAL)                        // value, text, count
    Q_PROPERTY(QAbstractItemModel *fresh READ fresh CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *cooking READ cooking CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *done READ done CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *served READ served CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *shown READ shown NOTIFY changed FINAL)               // those of `stage`
    Q_PROPERTY(QVariant tickets READ tickets NOTIFY changed FINAL)                      // the same as values
    Q_PROPERTY(QString alert MEMBER m_alert NOTIFY changed FINAL)                       // that tickets came in
    Q_PROPERTY(QString cutOff READ cutOff NOTIFY changed FINAL)                         // that others may not be heard; empty: they are
    Q_PROPERTY(QVariant stats READ stats NOTIFY changed FINAL)                          // text, value, tone
    Q_PROPERTY(QVariant allDay READ allDayItems NOTIFY changed FINAL)                   // total, name, variant, split
    Q_PROPERTY(bool newestFirst MEMBER m_newestFirst WRITE setNewestFirst NOTIFY changed FINAL)
    Q_PROPERTY(bool showsAllDay MEMBER m_showsAllDay WRITE setShowsAllDay NOTIFY changed FINAL)
    Q_PROPERTY(QString undoText MEMBER m_undoText NOTIFY changed FINAL)                 // empty: nothing to undo
public:
    explicit KitchenController(QObject *parent = nullptr);
    ~KitchenController() override;
    bool isReady() const { return m_isLoaded && m_floor.isReady() && m_tables.isReady() && m_bills.isReady(); }
    QString restaurantName() const;
    QString place() const;
    bool isOwner() const;
    void setCounterShown(bool shown);
    QString station() const;
    void setStation(const QString &id);
    QVariantList stations() const;
    void setStage(int stage);
    QVariantList stages() const;
    QAbstractItemModel *fresh() { return &m_rows[0]; }
    QAbstractItemModel *cooking() { return &m_rows[1]; }
    QAbstractItemModel *done() { return &m_rows[2]; }
    QAbstractItemModel *served() { return &m_rows[3]; }
    QAbstractItemModel *shown() { return &m_rows[size_t(m_stage)]; }
    QVariantList tickets() const;
    QString cutOff() const;
    QVariantList stats() const;
    QVariantList allDayItems() const;
    void setNewestFirst(bool on);
    void setShowsAllDay(bool on);

    // A day leaves hundreds of served tickets behind. The models have the first ones of each stage, and more as somebody scrolls there.
    Q_INVOKABLE void showMore(int stage);
    Q_INVOKABLE void advance(const QString &ticketId, int stage, const QStringList &lineIds = {});   // none: all at that stage
    Q_INVOKABLE void pickStage(const QString &ticketId, const QString &lineId);
    Q_INVOKABLE void markReady(const QString &ticketId);
    Q_INVOKABLE void print(const QString &ticketId);
    Q_INVOKABLE void closeAlert();
    Q_INVOKABLE void undo();

protected:
    void start() override;
    void update() override;                  // each sale changes several of the values that the tickets follow from
    void fetch() override;

private:
    void refresh();
    static Task<> load(QPointer<KitchenController> self);
    static Task<> move(QPointer<KitchenController> self, KitchenTicket ticket, QStringList lineIds, LineStatus from, LineStatus to, bool canUndo);
    static Task<> ask(QPointer<KitchenController> self, KitchenTicket ticket, BillLine line);
    static Task<> finish(QPointer<KitchenController> self, KitchenTicket ticket);
    void followDay();
    void learnDishes(const BillList &bills);
    void keep(const QString &key, const std::optional<QString> &value);
    void tellArrivals();
    QString watched() const;                 // the tickets that ring the bell here
    QVariantMap valuesOf(const KitchenTicket &ticket, LineStatus stage) const;
    const KitchenTicket *ticketWith(const QString &id) const;

    Shown<KitchenAlerts> m_alerts;
    Shown<Menu> m_menu;
    Shown<Floor> m_floor;
    Shown<TableStates> m_tables;
    Shown<BillList> m_bills;
    Shown<JsonObject> m_counterStages;
    Shown<Deliveries> m_deliveries;
    QList<KitchenTicket> m_tickets;
    std::array<RowList<KitchenRow>, 4> m_rows;
    std::array<qsizetype, 4> m_counts{}, m_reach;                              // of tickets: there are, and are shown at most
    Shown<bool> m_isFetched;                                                   // false: this device has just joined
    KitchenArrivals m_arrivals;
    QTimer m_tick, m_gathered, m_alertEnds, m_undoEnds;
    std::function<void()> m_undo;
    QString m_station, m_alert, m_undoText;
    int m_day = 0, m_stage = 0;
    bool m_isLoaded = false, m_showsCounter = true, m_newestFirst = false, m_showsAllDay = false;
};

// Where a dish is now, and where it shall be.
class StageForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString name MEMBER m_name CONSTANT FINAL)
    Q_PROPERTY(int now MEMBER m_now CONSTANT FINAL)
public:
    StageForm(QString name, LineStatus now) : m_name(std::move(name)), m_now(int(now)) {}
    Q_INVOKABLE void choose(int stage) { emit answered(stage); }

private:
    QString m_name;
    int m_now;
};
