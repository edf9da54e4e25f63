/*
 * Declares the rows and the controller behind a QML list of expense categories. QML reads `rows`
 * and passes a row's categoryId back to rename() and show(); the saved settings then decide what
 * the rows say.
 */
#pragma once
// What money is spent on: which categories are offered, and the restaurant's own.
#include "core/widgets/row_list.h"
#include "features/money/expense_categories.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

struct ExpenseCategoryRow {
    Q_GADGET
    Q_PROPERTY(QString categoryId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString iconName MEMBER icon FINAL)
    Q_PROPERTY(bool own MEMBER own FINAL)
    Q_PROPERTY(bool shown MEMBER shown FINAL)
public:
    QString id, name, icon;
    bool own = false, shown = true;
    // Says which category a row is about, while == compares all its fields: after a rename the key
    // is the same, but the rows differ.
    const QString &key() const { return id; }
    bool operator==(const ExpenseCategoryRow &) const = default;
};

class ExpenseCategoriesController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *rows() { return &m_rows; }
    Q_INVOKABLE void add();
    Q_INVOKABLE void rename(const QString &categoryId);
    Q_INVOKABLE void show(const QString &categoryId, bool on);

protected:
    void start() override;
    void update() override;

private:
    QList<ExpenseCategory> categories() const;
    // These three are static and hold a QPointer, because the page may be closed while they wait
    // for a dialog or a save.
    static Task<> askToAdd(QPointer<ExpenseCategoriesController> self);
    static Task<> askToRename(QPointer<ExpenseCategoriesController> self, ExpenseCategory category);
    static Task<> change(QPointer<ExpenseCategoriesController> self, QString key, Json value, QString done);

    RowList<ExpenseCategoryRow> m_rows;
};
