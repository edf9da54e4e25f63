#pragma once
// Dishes as tiles beside an open bill: what each costs, how many the bill has, and what runs out.
#include "core/env.h"
#include "core/widgets/refilled_list.h"
#include "features/billing/cart.h"
#include "features/data/inventory_item.h"

class DishTiles : public RefilledList<Dish> {
public:
    enum { Name = Qt::UserRole, Price, FoodMark, Photo, Active, Quantity, Tag, BriefTag, TagTone, Barcodes };
    using RefilledList::RefilledList;

    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    const QList<Dish> &dishes() const { return items(); }
    void show(QList<Dish> dishes);
    void showStock(const ById<InventoryItem> &items);
    void showCart(const QList<BillLine> &lines, const QString &currencySymbol);
    void showPhotosFrom(std::shared_ptr<const Env> env) { m_env = std::move(env); }

private:
    ById<InventoryItem> m_stock;
    QHash<QString, double> m_quantities;     // by dish id
    QString m_symbol;
    std::shared_ptr<const Env> m_env;
};
