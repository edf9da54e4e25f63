#pragma once
// The menu beside an open bill: its categories, and the dishes of the chosen one or those that a search finds.
#include "core/widgets/row_list.h"
#include "core/providers.h"
#include "pages/counter/dish_tiles.h"
#include <QtQml/qqmlregistration.h>

class BillFlow;

struct CategoryRow {
    Q_GADGET
    Q_PROPERTY(QString categoryId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(qint64 count MEMBER count FINAL)              // of its dishes
public:
    QString id, name;
    qint64 count = 0;
    const QString &key() const { return id; }
    bool operator==(const CategoryRow &) const = default;
};

class CounterMenu : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The counter has one.")
    Q_PROPERTY(QAbstractItemModel *categories READ categories CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *dishes READ dishes CONSTANT FINAL)
    Q_PROPERTY(QString category READ category NOTIFY turned FINAL)
    Q_PROPERTY(QString search READ search NOTIFY turned FINAL)
    Q_PROPERTY(bool searching READ searching NOTIFY turned FINAL)
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)
    Q_PROPERTY(bool isBlank READ isBlank NOTIFY changed FINAL)               // it has no dishes at all yet
    Q_PROPERTY(bool hasPhotos READ hasPhotos NOTIFY changed FINAL)
public:
    static inline const QString all = QStringLiteral("*all"), favourites = QStringLiteral("*fav");   // no category is named so

    void open(Providers &providers, const QString &restaurantId);
    void showBill(const BillFlow &flow);

    QAbstractItemModel *categories() { return &m_categories; }
    QAbstractItemModel *dishes() { return &m_tiles; }
    const QList<Dish> &shown() const { return m_tiles.dishes(); }
    const Dish *dishAt(int row) const;       // a tile can be clicked in the moment in which its dish goes
    const QString &category() const { return m_category; }
    const QString &search() const { return m_search; }
    bool searching() const { return !m_search.trimmed().isEmpty(); }
    QString title() const;
    QString whyEmpty() const;
    QString leftOutText() const;             // says which dishes can't be read; empty when all can
    bool isBlank() const { return m_menu && m_menu->isReady() && menu().dishes.isEmpty() && menu().leftOut.isEmpty(); }
    bool hasPhotos() const;                  // of any dish
    const Menu &menu() const { return m_menu->valueOr(Menu::empty()); }

    // The first of its list shows, wherever the one before was scrolled to.
    Q_INVOKABLE void pick(const QString &category);
    Q_INVOKABLE void find(const QString &text);
    void reset();                            // as at first

signals:
    void turned();
    void changed();

private:
    void turnTo(const QString &category, const QString &search);
    void showMenu();
    QList<Dish> wanted() const;
    void showDishes();

    std::shared_ptr<Live<Menu>> m_menu;
    std::shared_ptr<Live<ById<InventoryItem>>> m_stock;
    bool m_isTouch = false;
    RowList<CategoryRow> m_categories;
    QList<Dish> m_inOrder;                   // all of the menu, as it stands there
    using NamedDish = std::pair<QString, Dish>;
    std::vector<NamedDish> m_byName;         // in small letters
    DishTiles m_tiles;
    QString m_category = all, m_search;
};
