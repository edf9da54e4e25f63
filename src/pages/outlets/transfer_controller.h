#pragma once
// One transfer, and the next step that is this outlet's to take: to send what was asked for, or to say what has arrived and which items
// here take it. The server has the last word on each step, as the other outlet may have been quicker.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/inventory_item.h"
#include "features/outlets/outlets_repository.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

struct TransferLineRow {
    Q_GADGET
    Q_PROPERTY(QString itemId MEMBER id FINAL)
    Q_PROPERTY(QVariantMap line MEMBER line FINAL)           // {name, detail, quantity, unit, into, isNew}
public:
    QString id;
    QVariantMap line;
    const QString &key() const { return id; }
    bool operator==(const TransferLineRow &) const = default;
};

class TransferController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant transfer MEMBER m_given FINAL)                       // as the page that opens this one knows it
    Q_PROPERTY(QString label READ label NOTIFY changed FINAL)                // "TR-42"
    Q_PROPERTY(QString way READ way NOTIFY changed FINAL)                    // from where to where
    Q_PROPERTY(QString status READ status NOTIFY changed FINAL)
    Q_PROPERTY(int tone READ tone NOTIFY changed FINAL)
    Q_PROPERTY(QVariant steps READ steps NOTIFY changed FINAL)               // "Sent by Abdul Rahman, 31/12 09:15"
    Q_PROPERTY(QVariant notes READ notes NOTIFY changed FINAL)
    Q_PROPERTY(bool needsInvoice READ needsInvoice NOTIFY changed FINAL)
    Q_PROPERTY(bool answers READ answers NOTIFY changed FINAL)               // a request of another outlet
    Q_PROPERTY(bool receives READ receives NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *lines READ lines CONSTANT FINAL)          // to fill in, while it does one of these
    Q_PROPERTY(QVariant facts READ facts NOTIFY changed FINAL)               // else: {label, value, caption, lost}
    Q_PROPERTY(QString markup MEMBER m_markup NOTIFY changed FINAL)
    Q_PROPERTY(QString arrivalNote MEMBER m_arrivalNote NOTIFY changed FINAL)
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
    Q_PROPERTY(bool mayAct READ mayAct NOTIFY changed FINAL)
    Q_PROPERTY(bool canShare READ canShare NOTIFY changed FINAL)
    Q_PROPERTY(QString mainAction READ mainAction NOTIFY changed FINAL)      // empty: there is none
    Q_PROPERTY(QString otherAction READ otherAction NOTIFY changed FINAL)
    Q_PROPERTY(QString hint READ hint NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString label() const { return m_transfer.label(); }
    QString way() const;
    QString status() const { return transferStatusLabel(m_transfer.status); }
    int tone() const;
    QStringList steps() const;
    QStringList notes() const;
    bool needsInvoice() const;
    bool answers() const { return m_transfer.status == TransferStatus::Requested && isSource(); }
    bool receives() const { return m_transfer.status == TransferStatus::Sent && !isSource(); }
    QAbstractItemModel *lines() { return &m_rows; }
    QVariantList facts() const;
    bool isUnsaved() const;
    QString unsavedWork() const override { return isUnsaved() ? "What you typed into " + label() + " is not saved yet." : QString(); }
    bool mayAct() const { return can("stock"); }
    bool canShare() const { return m_transfer.status == TransferStatus::Sent || m_transfer.status == TransferStatus::Received; }
    QString mainAction() const;
    QString otherAction() const;
    QString hint() const;
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void setQuantity(const QString &itemId, const QString &text);
    Q_INVOKABLE void chooseTarget(const QString &itemId);
    Q_INVOKABLE void act();                  // sends it, or receives it
    Q_INVOKABLE void cancel();               // declines, calls back or rejects it
    Q_INVOKABLE void share();

protected:
    void start() override;
    void fetch() override { refresh(); }
    void update() override;

private:
    struct Cancelling {
        QString confirm, message, title;
    };
    static Task<> load(QPointer<TransferController> self);
    static Task<> pickTarget(QPointer<TransferController> self, TransferLine line);
    static Task<> receive(QPointer<TransferController> self);
    static Task<> askAndCancel(QPointer<TransferController> self, Cancelling how);
    static Task<> step(QPointer<TransferController> self, Task<Transfer> work, const char *done);
    bool isSource() const { return m_transfer.source == m_restaurantId; }
    QList<Outlet> chain() const;
    QString nameOf(const QString &outletId, const char *otherwise) const;
    void take(const Transfer &transfer);     // as it is now
    std::optional<double> startQty(const TransferLine &line) const;
    std::optional<QString> targetOf(const TransferLine &line) const;
    QVariantMap rowOf(const TransferLine &line) const;
    double typed(const TransferLine &line) const;

    QVariant m_given;
    Transfer m_transfer;
    Shown<ById<InventoryItem>> m_items;      // of this outlet
    QMap<QString, QString> m_quantities;     // by item, as typed; the others are as they were asked for or sent
    QMap<QString, std::optional<QString>> m_targets;         // that somebody has chosen; nothing: a new item
    RowList<TransferLineRow> m_rows;
    QString m_markup, m_arrivalNote;
    bool m_busy = false;
    int m_steps = 0;                         // begun or ended: what was asked before may be old
};
