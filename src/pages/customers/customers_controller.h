#pragma once
// Everybody the restaurant knows: found by name or phone, with what they owe or have paid in advance, and whose day comes up.
#include "core/by_id.h"
#include "features/customers/customer_list.h"
#include "pages/forms/restaurant_page.h"
#include <QAbstractListModel>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

struct ListedCustomer {
    Q_GADGET
    Q_PROPERTY(QString customerId MEMBER id FINAL)                           // empty: here the archived ones unfold
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString initials MEMBER initials FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)                           // empty: all is settled
    Q_PROPERTY(bool owes MEMBER owes FINAL)                                  // else they have an advance
    Q_PROPERTY(bool archived MEMBER archived FINAL)
    Q_PROPERTY(QString group MEMBER group FINAL)                             // empty while only archived ones are there
public:
    QString id = {}, name = {}, initials = {}, detail = {}, amount = {};
    bool owes = false, archived = false;
    QString group = {};
};

// A row is made when it comes into sight: there may be 20,000. A search changes the rows that show in place of making new ones.
class CustomerRows : public QAbstractListModel {
    Q_OBJECT
public:
    using Make = std::function<ListedCustomer(const Customer *customer)>;
    explicit CustomerRows(Make make) : m_make(std::move(make)) {}
    void show(const QList<Customer> &all, CustomerPointers rows);            // these point into the list
    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(m_rows.size()); }
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

private:
    const Make m_make;
    QList<Customer> m_all;
    CustomerPointers m_rows;
};

class CustomersController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool startsOnDue MEMBER m_startsOnDue FINAL)                        // it opens on those who owe
    Q_PROPERTY(QVariant totals READ totals NOTIFY changed FINAL)             // {label, value}
    Q_PROPERTY(QVariantList filters READ filters CONSTANT FINAL)             // {value, text}
    Q_PROPERTY(int filter READ filter WRITE setFilter NOTIFY changed FINAL)
    Q_PROPERTY(QString search READ search WRITE setSearch NOTIFY changed FINAL)
    Q_PROPERTY(QVariant comingUp READ comingUp NOTIFY changed FINAL)         // {customerId, name, text, icon}
    Q_PROPERTY(QString moreComing READ moreComing NOTIFY changed FINAL)      // "12 more this week", for showDays(); empty: these are all
    Q_PROPERTY(QString heading READ heading NOTIFY changed FINAL)
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)          // empty: somebody shows
    Q_PROPERTY(bool showsArchived READ showsArchived WRITE setShowsArchived NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QVariantList totals() const;
    QVariantList filters() const;
    int filter() const { return int(m_filter); }
    void setFilter(int filter);
    QString search() const { return m_search; }
    void setSearch(const QString &text);
    QVariantList comingUp() const;
    QString moreComing() const;
    Q_INVOKABLE bool mayAdd() const { return can("bill") || may("customers", "add customers"); }   // or says who can
    Q_INVOKABLE void showDays() { setFilter(int(CustomerFilter::Days)); }
    QString heading() const;
    QString whyEmpty() const;
    bool showsArchived() const { return m_showsArchived; }
    void setShowsArchived(bool shows);
    QAbstractItemModel *rows() { return &m_rows; }

signals:
    void foundOthers();                      // after another search or filter: the list begins at its top

protected:
    void start() override;
    void update() override;

private:
    void find();
    ListedCustomer rowOf(const Customer *customer) const;
    QDate today() const;

    Shown<ById<Customer>> m_customers;
    QList<Customer> m_all;                   // as they were when the following was found in them
    CustomerPointers m_byName;
    CustomerTotals m_totals;
    QVariantList m_comingUp;                 // the first ones: of 20,000 customers a hundred have their day in a week
    qsizetype m_moreComing = 0;
    QDate m_today;
    qsizetype m_active = 0, m_archived = 0;  // of those found
    bool m_startsOnDue = false, m_showsArchived = false;
    CustomerFilter m_filter = CustomerFilter::All;
    QString m_search;
    CustomerRows m_rows{[this](const Customer *customer) { return rowOf(customer); }};
};
