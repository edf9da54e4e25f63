#pragma once
// One stock item: how much there is, what uses it and what it is made of, and what happened to it.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/inventory_item.h"
#include "features/data/stock_move.h"
#include "pages/forms/restaurant_page.h"
#include "pages/widgets/paged_history.h"

class RestaurantDataRepository;
struct Menu;
struct Supplier;

struct StockMoveRow {
    Q_GADGET
    Q_PROPERTY(QVariantMap entry MEMBER entry FINAL)         // {title, detail, amount, sign, icon, reversed}; sign -1: it came
public:
    QString id;
    QVariantMap entry;
    const QString &key() const { return id; }
    bool operator==(const StockMoveRow &) const = default;
};

class StockItemController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString itemId MEMBER m_itemId NOTIFY changed FINAL)
    Q_PROPERTY(bool known READ isKnown NOTIFY changed FINAL)                 // whether this device has it
    Q_PROPERTY(bool missing READ isMissing NOTIFY changed FINAL)             // it hasn't
    Q_PROPERTY(bool deleted READ isDeleted NOTIFY changed FINAL)
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)
    Q_PROPERTY(QString initials READ initials NOTIFY changed FINAL)
    Q_PROPERTY(QString quantity READ quantity NOTIFY changed FINAL)
    Q_PROPERTY(QString unit READ unit NOTIFY changed FINAL)
    Q_PROPERTY(bool below READ isBelow NOTIFY changed FINAL)                 // less than nothing is there
    Q_PROPERTY(QVariantMap level READ level NOTIFY changed FINAL)            // against its low level: {text, tone, share}; text is empty without one
    Q_PROPERTY(QVariant marks READ marks NOTIFY changed FINAL)               // {text, tone}: all else that is to be known
    Q_PROPERTY(QVariant uses READ uses NOTIFY changed FINAL)                 // dishes: {text, name, amount}
    Q_PROPERTY(QString whyUnused READ whyUnused NOTIFY changed FINAL)        // by any dish
    Q_PROPERTY(QVariant recipe READ recipe NOTIFY changed FINAL)             // what one unit is made of
    Q_PROPERTY(bool canMove READ canMove NOTIFY changed FINAL)               // stock in and wastage
    Q_PROPERTY(bool canManage READ canManage NOTIFY changed FINAL)           // counts and its form
    Q_PROPERTY(QAbstractItemModel *moves READ moves CONSTANT FINAL)
    Q_PROPERTY(PagedHistory *history READ history CONSTANT FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)          // of the history
public:
    explicit StockItemController(QObject *parent = nullptr);
    bool isKnown() const { return item() != nullptr; }
    bool isMissing() const { return m_items.isReady() && !item(); }
    bool isDeleted() const { return item() && item()->deleted; }
    QString name() const { return item() ? item()->name : QString(); }
    QString initials() const;
    QString quantity() const;
    QString unit() const { return item() ? item()->unit : QString(); }
    bool isBelow() const { return item() && item()->qty < 0; }
    QVariantMap level() const;
    QVariantList marks() const;
    QVariantList uses() const;
    QString whyUnused() const;
    QStringList recipe() const;
    bool canMove() const { return item() && !isDeleted() && can("stock"); }
    bool canManage() const { return item() && !isDeleted() && can("stock.admin"); }
    QAbstractItemModel *moves() { return &m_rows; }
    PagedHistory *history() { return &m_history; }
    QString whyEmpty() const;
    Q_INVOKABLE void refresh();              // its history, with what was just done

protected:
    void start() override;
    void fetch() override;
    void update() override;

private:
    class History final : public HistoryOf<StockMove> {
    public:
        explicit History(StockItemController *page) : HistoryOf(page), m_page(page) {}
        bool syncsFirst = false;

    protected:
        qsizetype fullPage() const override { return 20; }
        Task<QList<StockMove>> fetch(std::optional<StockMove> last) override;

    private:
        StockItemController *m_page;
    };
    static Task<QList<StockMove>> page(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, QString itemId,
                                       std::optional<StockMove> last, bool syncFirst);
    const InventoryItem *item() const { return m_items->find(m_itemId); }
    QDate today() const;

    QString m_itemId;
    Shown<ById<InventoryItem>> m_items;
    Shown<ById<Supplier>> m_suppliers;
    Shown<Menu> m_menu;
    Shown<qint64> m_lastTold;                // when the server last told of the item
    qint64 m_read = 0;                       // as of that
    History m_history{this};
    RowList<StockMoveRow> m_rows;
};
