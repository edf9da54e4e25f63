/*
 * Holds the entries of the log as ready texts and tells the page whether older ones can be read.
 * The rows given to the view are a copy of m_entries, which is the list that loads compare and
 * merge with. Whether the person may see the log is asked of their rights, and read does nothing
 * without them.
 */
#pragma once
// The log of sensitive acts, read page by page, the newest first.
#include "core/widgets/row_list.h"
#include "features/security/audit_log.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

// One act as the view shows it. The texts are made once, when the row arrives, with the currency
// symbol of that moment.
struct AuditEntry {
    Q_GADGET
    Q_PROPERTY(QString when MEMBER when FINAL)
    Q_PROPERTY(QString who MEMBER who FINAL)
    Q_PROPERTY(QString iconName MEMBER icon FINAL)
    Q_PROPERTY(bool isDiscount MEMBER isDiscount FINAL)
    Q_PROPERTY(QString what MEMBER what FINAL)
    Q_PROPERTY(QStringList details MEMBER details FINAL)
    Q_PROPERTY(QString summary READ summary FINAL)                   // the details in one line
    Q_PROPERTY(QString amount MEMBER amount FINAL)
public:
    qint64 at = 0;
    QString when, who, icon;
    bool isDiscount = false;
    QString what;
    QStringList details;
    QString amount;
    QString summary() const { return details.join(QStringLiteral(" · ")); }
    QString key() const { return QString::number(at); }
    // Compares the texts as well as the time. If the wording of an entry has changed since it was
    // read, a refresh does not recognise it and starts the list over.
    bool operator==(const AuditEntry &) const = default;
};

class AuditController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool allowed READ isAllowed NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(bool hasMore READ hasMore NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    bool isAllowed() const { return can("audit"); }
    QAbstractItemModel *rows() { return &m_rows; }
    int count() const { return int(m_entries.size()); }
    bool hasMore() const { return m_next.has_value(); }
    Q_INVOKABLE void more();

protected:
    void start() override;
    // A refresh asks from the newest on, and the older pages already read are kept if the fresh
    // page reaches them.
    void fetch() override { read(0); }

private:
    void read(std::optional<qint64> before);                         // from the newest on, or what is older
    static Task<> load(QPointer<AuditController> self, qint64 before);

    RowList<AuditEntry> m_rows;
    std::vector<AuditEntry> m_entries;
    // Where the next older page begins. It is 0 before the first page, so more() then reads the
    // newest, and empty once the end is reached.
    std::optional<qint64> m_next = 0;
    QString m_error;
    bool m_loading = false;
};
