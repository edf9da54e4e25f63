#pragma once
// Stock for another outlet, or asked of it. All tries to send one form are the same transfer.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/data/inventory_item.h"
#include "features/outlets/outlets_repository.h"
#include "pages/forms/record_form.h"
#include <QUuid>
#include <QtQml/qqmlregistration.h>

struct TransferDraftLine {
    QString itemId, name, unit, quantity = {};               // quantity: as typed
    bool operator==(const TransferDraftLine &) const = default;
};

struct TransferDraft {
    Q_GADGET
    Q_PROPERTY(QString markup MEMBER markup FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
public:
    QString outletId = {}, markup = {}, note = {};
    QList<TransferDraftLine> lines = {};
    bool operator==(const TransferDraft &) const = default;
};

struct TransferDraftRow {
    Q_GADGET
    Q_PROPERTY(QString itemId MEMBER id FINAL)
    Q_PROPERTY(QVariantMap line MEMBER line FINAL)           // {name, detail, quantity, unit}
public:
    QString id;
    QVariantMap line;
    const QString &key() const { return id; }
    bool operator==(const TransferDraftRow &) const = default;
};

class TransferForm : public FormOf<TransferDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool sends MEMBER m_sends FINAL)                              // else it asks for stock
    Q_PROPERTY(QVariantMap outlet READ outlet NOTIFY changed FINAL)          // the other one: {name, detail}; empty: none is chosen
    Q_PROPERTY(bool needsInvoice READ needsInvoice NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *lines READ lines CONSTANT FINAL)
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)           // what the other one has
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // why that isn't known
    Q_PROPERTY(bool canAdd READ canAdd NOTIFY changed FINAL)
    Q_PROPERTY(bool canSend READ canSend NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QVariantMap outlet() const;
    bool needsInvoice() const;
    QAbstractItemModel *lines() { return &m_rows; }
    bool canAdd() const { return m_sends || m_offered.has_value(); }
    bool canSend() const { return !m_draft.outletId.isEmpty() && !m_draft.lines.isEmpty(); }
    Q_INVOKABLE void chooseOutlet();
    Q_INVOKABLE void retry();                                                // to read what the other one has
    Q_INVOKABLE void add();
    Q_INVOKABLE void setQuantity(const QString &itemId, const QString &text);
    Q_INVOKABLE void drop(const QString &itemId);

signals:
    void differs(const QVariant &transfer);                                  // an earlier try had got there, and was another one

protected:
    void start() override;
    void update() override;
    bool maySave() override;
    Task<QVariant> store(TransferDraft draft) override;
    void stored(const QVariant &transfer) override;

private:
    static Task<> pickOutlet(QPointer<TransferForm> self);
    static Task<> loadItems(QPointer<TransferForm> self, QString outletId);
    static Task<> pickItem(QPointer<TransferForm> self);
    QList<Outlet> chain() const;
    const InventoryItem *itemHere(const QString &id) const { return m_sends ? m_items->find(id) : nullptr; }

    const QString m_id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    bool m_sends = true, m_loading = false, m_choosing = false;
    QString m_error;
    Shown<ById<InventoryItem>> m_items;                                      // of this outlet
    std::optional<QList<OutletsRepository::Item>> m_offered;                 // by the other one, once they are known
    RowList<TransferDraftRow> m_rows;
};
