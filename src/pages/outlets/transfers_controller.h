#pragma once
// Stock between the owner's outlets, as one of them sees it: what comes in, and what goes out.
#include "core/widgets/row_list.h"
#include "features/outlets/outlets_repository.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

struct TransferRow {
    Q_GADGET
    Q_PROPERTY(QVariant transfer MEMBER transfer FINAL)      // for the page that it opens
    Q_PROPERTY(QString name MEMBER name FINAL)               // "From Central Kitchen"
    Q_PROPERTY(QString detail MEMBER detail FINAL)           // "3 items · ₹1850 · 9:15 am"
    Q_PROPERTY(QString label MEMBER label FINAL)             // "TR-42"
    Q_PROPERTY(QString status MEMBER status FINAL)
    Q_PROPERTY(int tone MEMBER tone FINAL)
public:
    QString id;
    QVariant transfer;
    QString name, detail, label, status;
    int tone = 0;
    const QString &key() const { return id; }
    bool operator==(const TransferRow &) const = default;
};

class TransfersController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool incoming READ isIncoming WRITE setIncoming NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *rows READ rows CONSTANT FINAL)
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(bool hasMore READ hasMore NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyTitle READ emptyTitle NOTIFY changed FINAL)
    Q_PROPERTY(QString emptyMessage READ emptyMessage NOTIFY changed FINAL)
    Q_PROPERTY(bool canMove READ canMove NOTIFY changed FINAL)               // send and request
public:
    using RestaurantPage::RestaurantPage;
    bool isIncoming() const { return m_isIncoming; }
    void setIncoming(bool incoming);
    QAbstractItemModel *rows() { return &m_rows; }
    int count() const { return int(m_transfers.size()); }
    bool hasMore() const { return m_hasMore && !m_loading && !m_transfers.isEmpty(); }
    QString emptyTitle() const;
    QString emptyMessage() const;
    bool canMove() const;
    Q_INVOKABLE void refresh();              // from the newest on; each time that the page shows
    Q_INVOKABLE void loadMore();

protected:
    void start() override;
    void fetch() override { refresh(); }
    void update() override;

private:
    static Task<> load(QPointer<TransfersController> self, std::optional<qint64> before);
    QList<Outlet> chain() const;

    bool m_isIncoming = true, m_loading = false, m_hasMore = false;
    int m_load = 0;                          // an older one that still runs is of no use
    QList<Transfer> m_transfers;
    RowList<TransferRow> m_rows;
    QString m_error;
};
