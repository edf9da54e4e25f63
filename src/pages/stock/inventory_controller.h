#pragma once
// What is in stock: by name, found by a search, and what of it runs out or expires.
#include "core/by_id.h"
#include "core/widgets/refilled_list.h"
#include "features/inventory/stock_list.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

// What a row says is only worked out when it shows: there may be thousands.
class StockRows : public RefilledList<const InventoryItem *> {
public:
    enum { ItemId = Qt::UserRole, Name, Initials, Detail, Expires, Quantity, Unit, Cost, Value, Alert, Status, Tone, Hint };
    using RefilledList::RefilledList;
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    struct Setting {                         // what else a row depends on
        ById<InventoryItem> items;
        QString symbol = {};                 // of the money
        QDate today = {};
    };
    void show(const StockPointers &rows, Setting setting);    // items of these

private:
    Setting m_setting;
};

class InventoryController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)                    // of all items
    Q_PROPERTY(int found READ found NOTIFY changed FINAL)
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(QString summary READ summary NOTIFY changed FINAL)            // "48 items · stock value ₹86420"; empty without items
    Q_PROPERTY(QVariant filters READ filters NOTIFY changed FINAL)           // {value, text, count}: of all items, whatever is searched
    Q_PROPERTY(int filter READ filter WRITE setFilter NOTIFY changed FINAL)
    Q_PROPERTY(QString search READ search WRITE setSearch NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyTitle READ emptyTitle NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyMessage READ emptyMessage NOTIFY changed FINAL)
    Q_PROPERTY(bool canAdd READ canAdd NOTIFY changed FINAL)
    Q_PROPERTY(bool canCount READ canCount NOTIFY changed FINAL)
    Q_PROPERTY(bool canProduce READ canProduce NOTIFY changed FINAL)
    Q_PROPERTY(bool canTransfer READ canTransfer NOTIFY changed FINAL)       // to another restaurant of the same owner
    Q_PROPERTY(bool seesReports READ seesReports NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *rows() { return &m_rows; }
    int count() const { return int(m_byName.size()); }
    int found() const { return m_rows.rowCount(); }
    bool isReady() const { return m_items.isReady(); }
    QString summary() const;
    QVariantList filters() const;
    int filter() const { return int(m_filter); }
    void setFilter(int filter);
    QString search() const { return m_search; }
    void setSearch(const QString &text);
    QString emptyTitle() const;
    QString emptyMessage() const;
    bool canAdd() const { return can("stock.admin"); }
    bool canCount() const { return can("stock.admin") && count() > 0; }
    bool canProduce() const { return can("stock"); }
    bool canTransfer() const;
    Q_INVOKABLE void findOutlets();          // which canTransfer waits for
    bool seesReports() const { return can("reports"); }

protected:
    void start() override;
    void update() override;

private:
    void find();

    Shown<ById<InventoryItem>> m_items;
    ById<InventoryItem> m_read;              // the following points into them
    StockPointers m_byName;
    QDate m_today;
    qint64 m_value = 0;
    qsizetype m_low = 0, m_expiring = 0;
    InventoryFilter m_filter = InventoryFilter::All;
    QString m_search;
    StockRows m_rows;
};
