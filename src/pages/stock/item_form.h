#pragma once
// A stock item, new or known: what it is called and counted in, what it costs, and when somebody should hear about it. Only the name
// is needed. How much there is changes elsewhere.
#include "core/by_id.h"
#include "features/data/inventory_item.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct Menu;
struct Supplier;

struct ItemValues {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString unit MEMBER unit FINAL)
    Q_PROPERTY(QString opening MEMBER opening FINAL)         // of a new one
    Q_PROPERTY(QString cost MEMBER cost FINAL)               // of one unit
    Q_PROPERTY(QString lowAt MEMBER lowAt FINAL)
    Q_PROPERTY(int expiry MEMBER expiry FINAL)               // 20261231; 0: none
    Q_PROPERTY(QString supplier MEMBER supplier FINAL)       // their id; empty: none
public:
    QString name = {}, unit = QStringLiteral("kg"), opening = {}, cost = {}, lowAt = {};
    int expiry = 0;
    QString supplier = {};

    static ItemValues of(const InventoryItem &item);
    InventoryItem item(const QString &id) const;
    bool operator==(const ItemValues &) const = default;
};

class ItemForm : public FormOf<ItemValues> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString itemId MEMBER m_itemId NOTIFY changed FINAL)          // empty: a new one
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)              // of the currency
    Q_PROPERTY(QVariantList units READ units CONSTANT FINAL)                 // {value, text}
    Q_PROPERTY(QString fixedUnit READ fixedUnit NOTIFY changed FINAL)        // why it can't be changed
    Q_PROPERTY(QVariant suppliers READ suppliers NOTIFY changed FINAL)       // {value, text}, "No supplier" first; empty: there are none
    Q_PROPERTY(QString expiry READ expiry NOTIFY changed FINAL)              // "7 Mar 2026"; empty: none
    Q_PROPERTY(int firstExpiry READ firstExpiry CONSTANT FINAL)              // that can be picked
    Q_PROPERTY(int lastExpiry READ lastExpiry CONSTANT FINAL)
public:
    using FormOf::FormOf;
    QString symbol() const;
    QVariantList units() const;
    QString fixedUnit() const;
    QVariantList suppliers() const;
    QString expiry() const;
    int firstExpiry() const;
    int lastExpiry() const;
    Q_INVOKABLE void pickExpiry();
    Q_INVOKABLE void addSupplier();                          // where there are none

protected:
    void start() override;
    void update() override;
    bool maySave() override { return may("stock.admin", "change stock items"); }
    bool mayRemove() override { return may("stock.admin", "delete stock items"); }
    Errors check() const override;
    Task<QVariant> store(ItemValues draft) override;
    void stored(const QVariant &result) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    static Task<> askExpiry(QPointer<ItemForm> self);
    static Task<> askSupplier(QPointer<ItemForm> self);
    QDate today() const;

    QString m_itemId;
    Shown<ById<InventoryItem>> m_items;
    Shown<ById<Supplier>> m_suppliers;
    Shown<Menu> m_menu;
};
