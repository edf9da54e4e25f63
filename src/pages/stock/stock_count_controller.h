#pragma once
// A count of the shelves. What was typed stays with its item whatever others sell, deliver or add meanwhile.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/inventory_item.h"
#include "features/inventory/stock_usage.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

struct CountedRow {
    Q_GADGET
    Q_PROPERTY(QString itemId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString expected MEMBER expected FINAL)
    Q_PROPERTY(QString unit MEMBER unit FINAL)
    Q_PROPERTY(QString counted MEMBER counted FINAL)         // as it was typed
    Q_PROPERTY(QString difference MEMBER difference FINAL)   // "-2 kg · ₹236", "Matches"; empty until it is counted
    Q_PROPERTY(int sign MEMBER sign FINAL)                   // of the difference
public:
    QString id = {}, name = {}, expected = {}, unit = {}, counted = {}, difference = {};
    int sign = 0;
    const QString &key() const { return id; }
    bool operator==(const CountedRow &) const = default;
};

class StockCountController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(int items READ items NOTIFY changed FINAL)
    Q_PROPERTY(int counted READ counted NOTIFY changed FINAL)
    Q_PROPERTY(QString difference READ difference NOTIFY changed FINAL)      // all of them together, in money
    Q_PROPERTY(int sign READ sign NOTIFY changed FINAL)                      // of it
    Q_PROPERTY(QString saveLabel READ saveLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *rows() { return &m_rows; }
    int items() const { return m_rows.rowCount(); }
    int counted() const { return int(m_counted.size()); }
    QString difference() const;
    int sign() const { return m_difference > 0 ? 1 : m_difference < 0 ? -1 : 0; }
    QString saveLabel() const;
    bool isUnsaved() const { return !m_counted.isEmpty(); }
    QString unsavedWork() const override { return isUnsaved() ? QStringLiteral("A stock count is not saved yet.") : QString(); }
    Q_INVOKABLE void type(int row, const QString &text);
    Q_INVOKABLE void save();

signals:
    void finished();                         // all of it is stored

protected:
    void start() override;
    void update() override;

private:
    CountedRow rowOf(const InventoryItem &now) const;
    void sumUp();
    static Task<> store(QPointer<StockCountController> self);

    Shown<ById<InventoryItem>> m_items;
    struct Typed {
        QString text;
        qint64 at = 0;                       // by the clock that nobody sets: the kitchen goes on meanwhile
        double expected = 0;                 // then
        bool operator==(const Typed &) const = default;
    };
    QHash<QString, Typed> m_typed;           // by item
    InventoryItem whenCounted(InventoryItem item) const;
    std::map<qint64, StockUse> countedInTurn() const;
    StockUse m_counted;                      // of those that are still there
    qint64 m_difference = 0;
    bool m_saving = false;
    RowList<CountedRow> m_rows;
};
