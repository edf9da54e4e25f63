#pragma once
// The list of stock items that one sold dish or option uses, while somebody edits it. It belongs to a form, which gives what holds
// and takes each change.
#include "core/async/task.h"
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/inventory_item.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

struct StockLinkRow {
    Q_GADGET
    Q_PROPERTY(QString itemId MEMBER itemId FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString unit MEMBER unit FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(bool missing MEMBER missing FINAL)            // no amount above 0 yet
    Q_PROPERTY(bool gone MEMBER gone FINAL)                  // deleted from the stock
public:
    QString itemId, name, unit, amount;
    bool missing = false, gone = false;
    const QString &key() const { return itemId; }
    bool operator==(const StockLinkRow &) const = default;
};

class StockLinks : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Forms have them.")
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)
public:
    using QObject::QObject;
    QAbstractItemModel *rows() { return &m_rows; }
    int count() const { return int(m_links.size()); }
    void show(const QList<StockLink> &links, const ById<InventoryItem> &items);

    Q_INVOKABLE void setAmount(const QString &itemId, const QString &text);
    Q_INVOKABLE void remove(const QString &itemId);
    Q_INVOKABLE void add();                                  // asks which item

signals:
    void changed();
    void edited(const QList<StockLink> &links);

private:
    static Task<> choose(QPointer<StockLinks> self, QList<InventoryItem> items);

    QList<StockLink> m_links;
    ById<InventoryItem> m_items;
    QHash<QString, QString> m_typed;                         // amounts as they stand in their fields: "1." is 1
    RowList<StockLinkRow> m_rows;
};

QString stockSummary(const QList<StockLink> &links, const ById<InventoryItem> &items);   // "Paneer 0.2 kg", empty for none
