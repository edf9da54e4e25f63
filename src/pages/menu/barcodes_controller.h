/*
 * Offers QML a searchable list of coded dishes, with the texts and counts around it. QML writes
 * the search or calls scan(); both lead to update(), which fills the rows and the summary again.
 * The model stays the same object throughout and only its rows are replaced.
 */
#pragma once
// Which dish has which barcode.
#include "core/widgets/row_list.h"
#include "features/menu/menu_models.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

// Holds copies of what a row shows and no pointers into the menu, so rows stay valid when the menu
// is replaced.
struct CodedDishRow {
    Q_GADGET
    Q_PROPERTY(QString dishId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString food MEMBER food FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QVariantList codes MEMBER codes FINAL)        // code, kind
    Q_PROPERTY(QString plu MEMBER plu FINAL)
public:
    QString id, name, food, detail;
    QVariantList codes;
    QString plu;
    const QString &key() const { return id; }
    bool operator==(const CodedDishRow &) const = default;
};

class BarcodesController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(bool canEdit READ canEdit NOTIFY changed FINAL)
    Q_PROPERTY(QString search MEMBER m_search WRITE setSearch NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *dishes READ dishes CONSTANT FINAL)
    Q_PROPERTY(int found READ found NOTIFY changed FINAL)
    Q_PROPERTY(bool any READ hasAny NOTIFY changed FINAL)                // dish with a code
    Q_PROPERTY(QString summary MEMBER m_summary NOTIFY changed FINAL)    // "12 barcodes on 9 dishes"
public:
    using RestaurantPage::RestaurantPage;
    bool isReady() const { return m_menu.isReady(); }
    bool canEdit() const { return can("menu"); }
    QAbstractItemModel *dishes() { return &m_rows; }
    // Counts the rows left by the search, unlike hasAny(): 0 found while there are coded dishes
    // means that the search is too narrow.
    int found() const { return m_rows.rowCount(); }
    bool hasAny() const { return !m_summary.isEmpty(); }
    void setSearch(const QString &text);
    Q_INVOKABLE void scan(const QString &code);

protected:
    void start() override;
    void update() override;

private:
    Shown<Menu> m_menu;
    // The search is kept as typed, spaces included, so the field doesn't change under the typist;
    // update() trims it for matching.
    QString m_search, m_summary;
    RowList<CodedDishRow> m_rows;
};
