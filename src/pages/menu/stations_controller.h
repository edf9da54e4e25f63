/*
 * Declares a read-only list of stations for QML. The controller holds the followed menu and the
 * row model made from it, and QML sees the model through a pointer that stays the same while its
 * rows change.
 */
#pragma once
// The stations of the kitchen, and how many categories each of them cooks.
#include "core/widgets/row_list.h"
#include "features/menu/menu_models.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

struct StationRow {
    Q_GADGET
    Q_PROPERTY(QString stationId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString count MEMBER count FINAL)             // "2 categories"
    Q_PROPERTY(bool usual MEMBER usual FINAL)                // the default one
public:
    QString id, name, count;
    bool usual = false;
    // The id serves as key because it identifies the station even when its name or count changes.
    const QString &key() const { return id; }
    // Compares every field, so one added to the row takes part without further work.
    bool operator==(const StationRow &) const = default;
};

class StationsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *stations READ stations CONSTANT FINAL)
    Q_PROPERTY(bool canEdit READ canEdit NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *stations() { return &m_stations; }
    bool canEdit() const { return can("menu"); }

protected:
    void start() override;
    void update() override;

private:
    Shown<Menu> m_menu;
    RowList<StationRow> m_stations;
};
