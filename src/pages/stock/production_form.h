#pragma once
// One batch that the kitchen has made. With a recipe only the quantity is typed: what went in follows it until somebody changes that.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/inventory_item.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct BatchInput {
    QString itemId, text = {};                               // as it was typed, or rounded for the eye:
    double qty = 0;                                          // a pinch of salt counts, too
    bool operator==(const BatchInput &) const = default;
};

struct BatchValues {
    Q_GADGET
    Q_PROPERTY(QString made MEMBER made FINAL)               // how much
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(bool keepsRecipe MEMBER keepsRecipe FINAL)
public:
    QString itemId = {}, made = {}, note = {};
    bool keepsRecipe = false;
    QList<BatchInput> inputs = {};
    bool byHand = false;                                     // the inputs no longer follow the recipe
    bool operator==(const BatchValues &) const = default;
};

struct BatchInputRow {
    Q_GADGET
    Q_PROPERTY(QString itemId MEMBER id FINAL)
    Q_PROPERTY(QVariantMap line MEMBER line FINAL)           // {name, detail, low, quantity, unit}
public:
    QString id;
    QVariantMap line;
    const QString &key() const { return id; }
    bool operator==(const BatchInputRow &) const = default;
};

class ProductionForm : public FormOf<BatchValues> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString itemId MEMBER m_itemId FINAL)                         // what is made; empty: it is chosen here
    Q_PROPERTY(QVariantMap made READ made NOTIFY changed FINAL)              // {name, detail, unit}; empty: nothing is chosen
    Q_PROPERTY(QAbstractItemModel *inputs READ inputs CONSTANT FINAL)
    Q_PROPERTY(QString noInputs READ noInputs NOTIFY changed FINAL)          // why there are none
    Q_PROPERTY(bool canUseRecipe READ canUseRecipe NOTIFY changed FINAL)
    Q_PROPERTY(bool canKeepRecipe READ canKeepRecipe NOTIFY changed FINAL)
    Q_PROPERTY(QString cost READ cost NOTIFY changed FINAL)                  // of what went in; empty: it costs nothing
    Q_PROPERTY(QString unitCost READ unitCost NOTIFY changed FINAL)          // "₹247.50 per kg"
public:
    using FormOf::FormOf;
    QVariantMap made() const;
    QAbstractItemModel *inputs() { return &m_rows; }
    QString noInputs() const;
    bool canUseRecipe() const { return m_draft.byHand && item() && !item()->recipe.isEmpty(); }
    bool canKeepRecipe() const { return can("stock.admin") && !m_draft.inputs.isEmpty(); }
    QString cost() const;
    QString unitCost() const;
    Q_INVOKABLE void choose();                               // what was made
    Q_INVOKABLE void useRecipe();
    Q_INVOKABLE void add();
    Q_INVOKABLE void setQuantity(const QString &itemId, const QString &text);
    Q_INVOKABLE void remove(const QString &itemId);

protected:
    void start() override;
    void update() override;
    bool write(const QString &field, const QVariant &value) override;
    bool maySave() override;
    Task<QVariant> store(BatchValues draft) override;
    void stored(const QVariant &message) override;

private:
    static Task<> chooseItem(QPointer<ProductionForm> self);
    static Task<> addInput(QPointer<ProductionForm> self);
    const InventoryItem *item() const { return m_items->find(m_draft.itemId); }
    double madeQty() const;
    void make(const QString &itemId);
    void fill(BatchValues &draft) const;                     // what went in, by the recipe
    QList<StockLink> used() const;

    QString m_itemId;
    Shown<ById<InventoryItem>> m_items;
    RowList<BatchInputRow> m_rows;
};
