/*
 * Declares a list page and a record form that each follow the restaurant's suppliers on their own.
 * QML sets supplierId on the form, while the list takes a search text and offers its rows as a
 * model.
 */
#pragma once
// A small page that is whole: suppliers in a list, with the form of the chosen one. Tests of the kit use it, and new pages of this
// kind begin as a copy of it.
#include "core/widgets/row_list.h"
#include "features/data/live_records.h"
#include "pages/forms/record_form.h"

struct SupplierRow {
    // Q_GADGET leaves the access private, so `public:` has to follow before the fields can be set
    // by name.
    Q_GADGET
    Q_PROPERTY(QString supplierId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(QString balance MEMBER balance FINAL)
public:
    // The balance is text, already formatted by money(), and so not for reckoning.
    QString id, name, phone, balance;
    const QString &key() const { return id; }
    bool operator==(const SupplierRow &) const = default;
};

class SuppliersController : public RestaurantPage {
    Q_OBJECT
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *rows() { return &m_rows; }
    bool isReady() const { return m_suppliers.isReady(); }
    Q_INVOKABLE void search(const QString &text);

protected:
    void start() override { follow(m_suppliers, suppliersProvider(providers(), m_restaurantId)); }
    void update() override;

private:
    Shown<ById<Supplier>> m_suppliers;
    RowList<SupplierRow> m_rows;
    // Kept trimmed, and applied again whenever the suppliers change.
    QString m_search;
};

// What the form edits, apart from the record itself. `offered` is the reverse of the supplier's
// `archived`, turned round both on opening and on storing.
struct SupplierDraft {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(int termsDays MEMBER termsDays FINAL)
    Q_PROPERTY(bool offered MEMBER offered FINAL)
public:
    QString name, phone;
    // Days until payment is due; 0 is shown as "On receipt".
    int termsDays = 0;
    bool offered = true;
    bool operator==(const SupplierDraft &) const = default;
};

class SupplierForm : public FormOf<SupplierDraft> {
    Q_OBJECT
    Q_PROPERTY(QString supplierId MEMBER m_supplierId FINAL)               // empty: a new one
    Q_PROPERTY(QVariantList terms READ terms CONSTANT FINAL)
public:
    using FormOf::FormOf;
    QVariantList terms() const;

protected:
    void start() override { follow(m_suppliers, suppliersProvider(providers(), m_restaurantId)); }
    void update() override;
    Errors check() const override;
    Task<QVariant> store(SupplierDraft draft) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    Shown<ById<Supplier>> m_suppliers;
    // If no supplier has this id, store() makes a new one and returns its id.
    QString m_supplierId;
};
