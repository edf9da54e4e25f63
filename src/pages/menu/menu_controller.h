#pragma once
// The menu as those see it who write it: its dishes, searched and by category, and its categories.
#include "core/widgets/row_list.h"
#include "pages/forms/restaurant_page.h"
#include "pages/menu/dish_rows.h"
#include <QtQml/qqmlregistration.h>

struct InventoryItem;

struct MenuCategoryRow {
    Q_GADGET
    Q_PROPERTY(QString categoryId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString photo MEMBER photo FINAL)
    Q_PROPERTY(QString summary MEMBER summary FINAL)         // "8 dishes · Tandoor"
    Q_PROPERTY(bool offQr MEMBER offQr FINAL)                // not on the guests' menu
public:
    QString id, name, photo, summary;
    bool offQr = false;
    const QString &key() const { return id; }
    bool operator==(const MenuCategoryRow &) const = default;
};

class MenuController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(bool canEdit READ canEdit NOTIFY changed FINAL)
    Q_PROPERTY(QVariant tabs READ tabs NOTIFY changed FINAL)                 // value, text: dishes, categories, stations
    Q_PROPERTY(QVariant filters READ filters NOTIFY changed FINAL)           // value, text; none without categories
    Q_PROPERTY(QString category MEMBER m_category WRITE setCategory NOTIFY changed FINAL)      // empty: all
    Q_PROPERTY(QString search MEMBER m_search WRITE setSearch NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *dishes READ dishes CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *categories READ categories CONSTANT FINAL)
    Q_PROPERTY(int found READ found NOTIFY changed FINAL)
    Q_PROPERTY(bool hasCategories READ hasCategories NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyTitle READ emptyTitle NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyMessage READ emptyMessage NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    bool isReady() const { return m_menu.isReady(); }
    bool canEdit() const { return can("menu"); }
    QVariantList tabs() const;
    QVariantList filters() const;
    void setCategory(const QString &category);
    void setSearch(const QString &text);
    QAbstractItemModel *dishes() { return &m_dishes; }
    QAbstractItemModel *categories() { return &m_categories; }
    int found() const { return m_dishes.rowCount(); }
    bool hasCategories() const { return !m_menu->categories.isEmpty(); }
    QString emptyTitle() const;
    QString emptyMessage() const;

    Q_INVOKABLE void setActive(const QString &dishId, bool active);          // whether it is in stock
    Q_INVOKABLE void toggleFavourite(const QString &dishId);
    Q_INVOKABLE bool mayAddDish();                                           // or says that a category comes first

protected:
    void start() override;
    void update() override;

private:
    static Task<> change(QPointer<MenuController> self, Dish before, Dish after, QString notice);
    void find();                                             // shows what is searched for

    Shown<Menu> m_menu;
    Shown<ById<InventoryItem>> m_items;
    QString m_category, m_search;
    struct Listed {
        qsizetype category;                                  // its place; those without one come last
        qint64 order;
        QString name;                                        // in small letters
        const Dish *dish;
    };
    Menu m_read;                                             // what the list was made of
    std::vector<Listed> m_inOrder;                           // its dishes
    DishRows m_dishes;
    RowList<MenuCategoryRow> m_categories;
};
