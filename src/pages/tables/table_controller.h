#pragma once
// One table with its guests: what they ordered, how far the kitchen is, what is due, and all that can be done. It follows the guests
// where they go.
#include "core/widgets/row_list.h"
#include "core/clock.h"
#include "features/billing/bill_models.h"
#include "features/billing/kitchen_changes.h"
#include "features/data/customer.h"
#include "features/selling/table_bills.h"
#include "features/tables/floor.h"
#include "features/tables/guest_orders.h"
#include "features/tables/table_commands.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>
#include <QVariant>
#include <map>

class BillingService;
class OrdersRepository;
class PrintActions;
class PrintHost;
class SessionDatabase;
struct KotSlip;

// What went to the kitchen at once, or waits to be sent.
struct BatchRow {
    Q_GADGET
    Q_PROPERTY(QVariantMap batch MEMBER batch FINAL)     // batchId, icon, title, detail, amount, note, waits, busy, notPrinted, canEdit, canServe, lines …
public:
    QString id;
    QVariantMap batch;                                   // its lines: lineId, quantity, name, variant, note, amount; stage, unless the kitchen never had it
    const QString &key() const { return id; }
    bool operator==(const BatchRow &) const = default;
};

class TableController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString tableId READ tableId WRITE setTableId NOTIFY changed FINAL)
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)                // "T4 + T5"
    Q_PROPERTY(bool isFree READ isFree NOTIFY changed FINAL)
    Q_PROPERTY(bool canBill READ canBill NOTIFY changed FINAL)
    Q_PROPERTY(QString due READ due NOTIFY changed FINAL)
    Q_PROPERTY(QString opened READ opened NOTIFY changed FINAL)              // "Opened 7:12 PM · by Ramesh Kumar"
    Q_PROPERTY(QString seats READ seats NOTIFY changed FINAL)
    Q_PROPERTY(QString elapsed READ elapsed NOTIFY changed FINAL)
    Q_PROPERTY(QVariant facts READ facts NOTIFY changed FINAL)               // "14 items", "3 KOTs", "1 saved", "QR order"
    Q_PROPERTY(bool hasStages READ hasStages NOTIFY changed FINAL)           // the kitchen has some of it
    Q_PROPERTY(QString customer READ customer NOTIFY changed FINAL)
    Q_PROPERTY(QString note READ note NOTIFY changed FINAL)
    Q_PROPERTY(QString notice READ notice NOTIFY changed FINAL)              // about its printed bill
    Q_PROPERTY(QString action READ action NOTIFY changed FINAL)              // what comes next: "Bill", "Settle" …
    Q_PROPERTY(bool canAct READ canAct NOTIFY changed FINAL)
    Q_PROPERTY(QVariant more READ more NOTIFY changed FINAL)                 // what else can be done: {value, text, icon, danger}
    Q_PROPERTY(QAbstractItemModel *batches READ batches CONSTANT FINAL)      // saved ones, then KOTs, the newest first
    Q_PROPERTY(QVariant parts READ parts NOTIFY changed FINAL)               // numbers of the bills that were split off
public:
    using RestaurantPage::RestaurantPage;
    QString tableId() const { return m_tableId; }
    void setTableId(const QString &id);
    QString title() const;
    bool isFree() const { return !order(); }
    bool canBill() const { return m_isOpen && can("bill"); }
    QString due() const;
    QString opened() const;
    QString seats() const;
    QString elapsed() const;
    QStringList facts() const;
    bool hasStages() const;
    QString customer() const;
    QString note() const { return order() ? order()->note.value_or(QString()) : QString(); }
    QString notice() const;
    QString action() const;
    bool canAct() const;
    QVariantList more() const;
    QAbstractItemModel *batches() { return &m_batches; }
    QStringList parts() const;

    // Each asks what it has to know. What goes wrong is told, and nothing has changed then.
    Q_INVOKABLE void newKot();
    Q_INVOKABLE void takeaway();
    Q_INVOKABLE void act();                                                  // what `action` says
    Q_INVOKABLE void run(const QString &command);                            // "move", or a value of `more`
    Q_INVOKABLE void sendSaved(const QString &batchId);
    Q_INVOKABLE void billSaved(const QString &batchId);
    Q_INVOKABLE void discardSaved(const QString &batchId);
    Q_INVOKABLE void reprint(const QString &batchId);
    Q_INVOKABLE void markServed(const QString &batchId);
    Q_INVOKABLE void edit(const QString &batchId);
    Q_INVOKABLE void setStage(const QString &lineId, int stage);
    Q_INVOKABLE void pickStage(const QString &lineId);                       // asks for it

signals:
    void ordering(const QVariant &start);                                    // for the counter
    void moved(const QString &tableId);                                      // the guests did, and this with them
    void left(const QString &billId);                                        // the table is free; a bill only if one was paid

protected:
    void start() override;
    void update() override;

private:
    // What a command works with. It may outlast the page.
    struct Visit {
        QPointer<TableController> page;
        Restaurant restaurant;
        SeenTable table;
        Actor actor;
        Clock clock;
        std::shared_ptr<SessionDatabase> database;
        std::shared_ptr<OrdersRepository> orders;
        std::shared_ptr<BillingService> billing;
        std::shared_ptr<PrintActions> prints;
        std::shared_ptr<PrintHost> host;

        QString symbol() const;                                              // of the currency
        Task<SeenTable> now() const;                                         // where the guests are, and all they have; throws once they have left
        Task<std::optional<Bill>> printedBill(RunOrder order) const;         // nothing, too, while it is not on this device
        template <class Command, class... Details>                           // such as moveGuests: throws what the person has to know
        Task<QString> change(Command command, Details... details) const;
        Task<> confirm(QString changeId) const;                              // likewise, once the server has answered
        KotSlip slip(qint64 kotNo, const QList<BillLine> &lines) const;
        Task<> cancelSlips(QList<KotLines> cancelled, KitchenChanges::Tags tags, QString told = {}) const;
        Task<> movedSlips() const;                                           // for dishes under way, whose KOT on paper names the table as it was
    };
    using Command = Task<> (*)(Visit visit);
    void begin(Command command);
    enum class Saved { Send, Bill, Discard };
    enum class Step { Bill, BillAgain, Close, Settle };

    static Task<> takeawayNow(Visit visit);
    static Task<> billNow(Visit visit);
    static Task<> settleNow(Visit visit);
    static Task<> closeNow(Visit visit);
    static Task<> splitNow(Visit visit);
    static Task<> moveNow(Visit visit);
    static Task<> mergeNow(Visit visit);
    static Task<> unmergeNow(Visit visit);
    static Task<> noteNow(Visit visit);
    static Task<> customerNow(Visit visit);
    static Task<> cancelNow(Visit visit);
    static Task<> cancelItemsNow(Visit visit);
    static Task<> savedNow(Visit visit, HeldItems items, Saved how);
    static Task<> editNow(Visit visit, Kot kot);
    static Task<> stageNow(Visit visit, BillLine line, LineStatus now);
    static Task<> moveStagesNow(Visit visit, QStringList lineIds, std::optional<LineStatus> from, LineStatus to);
    using Stages = std::map<LineStatus, QStringList>;        // the dishes at each
    static Task<> serveNow(Visit visit, qint64 kotNo, Stages before);
    static Task<> takeBackNow(Visit visit, Stages before);
    static Task<bool> takeOff(Visit visit, KitchenChanges changes, QString told);

    Visit visit();
    const RunOrder *order() const;                                           // nothing while the table is free
    QString mainTable() const;
    Step step() const;
    void openKot(bool takeaway);
    void followGuests();
    void answerCalls();
    void showBatches();
    void save(const QString &batchId, Saved how);
    const Kot *kotWith(const QString &batchId) const;
    const HeldItems *heldWith(const QString &batchId) const;
    QVariantMap valuesOf(const Kot &kot) const;
    QVariantMap valuesOf(const HeldItems &items) const;

    QString m_tableId;
    QString m_movedFrom;                     // by the person here, with the last move
    bool m_isOpen = false, m_isTouch = false, m_isMoving = false;
    std::optional<Guests> m_guests;                                          // whose order shows
    QSet<QString> m_saving;                                                  // saved items that are being seen to
    Shown<Floor> m_floor;
    Shown<TableStates> m_tables;
    Shown<Menu> m_menu;
    Shown<WaiterCalls> m_calls;
    Shown<QList<QrOrder>> m_guestOrders;
    Shown<ById<Customer>> m_customers;
    RowList<BatchRow> m_batches;
};
