/*
 * Declares the customer picker and the row that its list shows. The form keeps the records, the
 * query and the recent ids apart, and builds the rows from all three whenever one of them changes.
 */
#pragma once
#include "core/widgets/row_list.h"
#include "features/account/account.h"
#include "features/selling/bill_flow_host.h"
#include "features/customers/customer_picking.h"
#include "pages/dialogs/dialog_form.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// Holds texts ready for display: the balance is formatted already and is empty when nothing is
// open.
struct CustomerRow {
    Q_GADGET
    Q_PROPERTY(QString section MEMBER section FINAL)         // "Recent" or "All customers", while both are there
    Q_PROPERTY(QString customerId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString initials MEMBER initials FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(QString balance MEMBER balance FINAL)
    Q_PROPERTY(bool owes MEMBER owes FINAL)
public:
    QString section, id, name, initials, phone, balance;
    // True only for a balance above 0.
    bool owes = false;
    // The section belongs to the key so that one customer can stand under two headings: "Recent/7"
    // and "All customers/7" are different rows.
    QString key() const { return section + '/' + id; }
    bool operator==(const CustomerRow &) const = default;
};

// The restaurant's customers, found by name, number or e-mail. Somebody new is added on the spot.
class CustomerForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString restaurantId READ restaurantId CONSTANT FINAL)
    Q_PROPERTY(QAbstractItemModel *customers READ customers CONSTANT FINAL)
    Q_PROPERTY(QString failure READ failure NOTIFY changed FINAL)     // why there are none
    Q_PROPERTY(QString query READ query WRITE setQuery NOTIFY changed FINAL)
    Q_PROPERTY(bool isPhone READ isPhone NOTIFY changed FINAL)        // what is searched
public:
    explicit CustomerForm(Restaurant restaurant) : m_restaurant(std::move(restaurant)) {}
    QString restaurantId() const { return m_restaurant.id; }
    QAbstractItemModel *customers() { return &m_rows; }
    // Needs start() to have run, as that sets m_customers.
    QString failure() const { return m_customers->failure(); }
    QString query() const { return m_query; }
    bool isPhone() const { return looksLikePhone(m_query); }
    void setQuery(const QString &text);
    Q_INVOKABLE void pick(const QString &id);
    Q_INVOKABLE void pickOnly();             // the one that was found
    Q_INVOKABLE void pickNone();
    Q_INVOKABLE void add() { launch(addNow(this)); }
    // Takes the customer as handed over and doesn't look in m_pickable, where somebody just added
    // may not have arrived yet.
    Q_INVOKABLE void pickNew(const QVariant &customer) { choose(customer.value<Customer>()); }     // who was just added

signals:
    void changed();

protected:
    void start() override;

private:
    // Static, with the form as a QPointer: after each wait the pointer has to be checked before
    // the form is used again.
    static Task<> addNow(QPointer<CustomerForm> form);
    static Task<> readRecent(QPointer<CustomerForm> form);
    void readCustomers();
    void showFound();
    void choose(const Customer &customer);

    Restaurant m_restaurant;
    std::shared_ptr<Live<ById<Customer>>> m_customers;
    // Replaced whole whenever the records change. It isn't narrowed by the query, so pick() also
    // finds customers that the search hides.
    QList<Customer> m_pickable;
    // Empty until readRecent() is back, and read once for each form.
    QStringList m_recentIds;
    QString m_query;                         // trimmed
    RowList<CustomerRow> m_rows;
};
