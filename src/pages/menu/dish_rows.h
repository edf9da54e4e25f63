#pragma once
// Dishes as the menu's lists show them. What a row says is only worked out when it shows.
#include "core/env.h"
#include "core/widgets/refilled_list.h"
#include "features/menu/menu_models.h"

class DishRows : public RefilledList<const Dish *> {
public:
    enum { DishId = Qt::UserRole, Name, Food, Photo, Category, Station, Price, Tax, Variants, Active, Favourite, Badges, Detail };
    using RefilledList::RefilledList;

    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    struct Setting {                         // what else a row depends on
        Menu menu;
        QString symbol;                      // of the money
        bool hasStock = false, allCategories = true;
    };
    void show(QList<const Dish *> dishes, Setting setting);      // dishes of that menu
    void showPhotosFrom(std::shared_ptr<const Env> env) { m_env = std::move(env); }

private:
    QVariantList badgesOf(const Dish &dish) const;
    QString detailOf(const Dish &dish) const;
    QString categoryOf(const Dish &dish) const;

    Setting m_setting;
    std::shared_ptr<const Env> m_env;
};
