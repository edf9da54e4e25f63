#pragma once
// An order to a supplier, a supplier's bill, or an order that has come: what, how much of it, and at what price.
#include "core/widgets/row_list.h"
#include "features/data/inventory_item.h"
#include "features/data/money_models.h"
#include "features/purchases/purchase_values.h"
#include "features/purchases/suppliers.h"
#include "pages/forms/record_form.h"
#include <QBasicTimer>
#include <QtQml/qqmlregistration.h>

struct PurchaseLineRow {
    Q_GADGET
    Q_PROPERTY(QString itemId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString have MEMBER have FINAL)               // "Have 2.4 kg", or that it was deleted
    Q_PROPERTY(bool low MEMBER low FINAL)
    Q_PROPERTY(QString quantity MEMBER quantity FINAL)
    Q_PROPERTY(QString unit MEMBER unit FINAL)
    Q_PROPERTY(QString price MEMBER price FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(QString missing MEMBER missing FINAL)         // "Ordered 10 kg: 2 short"
public:
    QString id, name, have, quantity, unit, price, amount, missing;
    bool low = false;
    const QString &key() const { return id; }
    bool operator==(const PurchaseLineRow &) const = default;
};

class PurchaseForm : public FormOf<PurchaseValues> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isBill MEMBER m_isBill FINAL)
    Q_PROPERTY(QString purchaseKey MEMBER m_purchaseKey FINAL)       // that is edited, or has come; empty: a new one …
    Q_PROPERTY(bool fillsLow MEMBER m_fillsLow FINAL)                // … of all that is low and not on order
    Q_PROPERTY(QString shortOf MEMBER m_shortOf FINAL)               // … of what didn't come with this purchase
    Q_PROPERTY(QString supplierId MEMBER m_supplierId FINAL)         // … for this supplier
    Q_PROPERTY(bool isBrief MEMBER m_isBrief FINAL)                  // without numbers of orders, delivery dates, GST and part payments

    Q_PROPERTY(bool receives READ receives NOTIFY changed FINAL)     // an order that has come
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString subtitle READ subtitle NOTIFY changed FINAL)
    Q_PROPERTY(QString saveLabel READ saveLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString hint READ hint NOTIFY changed FINAL)          // on the items
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)
    Q_PROPERTY(QVariant suppliers READ suppliers NOTIFY changed FINAL)           // {value, text, phone, trailing}
    Q_PROPERTY(QString supplier READ supplierName NOTIFY changed FINAL)
    Q_PROPERTY(QString owed READ owed NOTIFY changed FINAL)          // to them already: "owed ₹3000"
    Q_PROPERTY(QString expected READ expected NOTIFY changed FINAL)  // "Any time"
    Q_PROPERTY(QAbstractItemModel *lines READ lines CONSTANT FINAL)
    Q_PROPERTY(int lowCount READ lowCount NOTIFY changed FINAL)      // that aren't among the lines
    Q_PROPERTY(QString total READ total NOTIFY changed FINAL)        // of the lines; empty: no prices
    Q_PROPERTY(QString totalLabel READ totalLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool isShort READ isShort NOTIFY changed FINAL)       // something didn't come
    Q_PROPERTY(QString restHelp READ restHelp NOTIFY changed FINAL)
    Q_PROPERTY(QString linesAmount READ linesAmount NOTIFY changed FINAL)        // in a field that stands empty for it
    Q_PROPERTY(QString billAmount READ billAmount NOTIFY changed FINAL)
    Q_PROPERTY(QVariant accounts READ accounts NOTIFY changed FINAL)             // {value, text}
    Q_PROPERTY(QString payment READ payment NOTIFY changed FINAL)    // "Pay later · due 14 Jan"
    Q_PROPERTY(bool paysNow READ paysNow NOTIFY changed FINAL)
    Q_PROPERTY(QString paying READ paying NOTIFY changed FINAL)      // what saving does with money: "₹4907 paid from Cash"
public:
    using FormOf::FormOf;
    bool receives() const { return m_isBill && m_purchase && m_purchase->isOpen(); }
    QString title() const;
    QString subtitle() const;
    QString saveLabel() const { return m_isBill ? QStringLiteral("Receive into stock") : QStringLiteral("Save order"); }
    QString hint() const;
    QString symbol() const;
    QVariantList suppliers() const;
    QString supplierName() const;
    QString owed() const;
    QString expected() const;
    QAbstractItemModel *lines() { return &m_rows; }
    int lowCount() const { return int(missingLow().size()); }
    QString total() const;
    QString totalLabel() const { return m_isBill ? QStringLiteral("Items total") : QStringLiteral("Estimated total"); }
    bool isShort() const;
    QString restHelp() const;
    QString linesAmount() const;
    QString billAmount() const;
    QVariantList accounts() const;
    QString payment() const;
    bool paysNow() const { return m_draft.paysNow(); }
    QString paying() const;

    Q_INVOKABLE void setQuantity(const QString &itemId, const QString &text);
    Q_INVOKABLE void setPrice(const QString &itemId, const QString &text);
    Q_INVOKABLE void removeLine(const QString &itemId);
    Q_INVOKABLE void addItem();              // asks which
    Q_INVOKABLE void addLow();
    Q_INVOKABLE void addSupplier();          // a new one, who is chosen then
    Q_INVOKABLE void pickDay();              // of the delivery

signals:
    void added(const QString &itemId);       // its quantity is typed next

protected:
    void start() override;
    void update() override;
    void timerEvent(QTimerEvent *event) override;
    bool maySave() override;
    Errors check() const override;
    Task<QVariant> store(PurchaseValues values) override;
    void stored(const QVariant &message) override;

private:
    void showLines();
    static Task<> askForItem(QPointer<PurchaseForm> self);
    static Task<> askForNewSupplier(QPointer<PurchaseForm> self);
    static Task<> askForExpected(QPointer<PurchaseForm> self);
    PurchaseValues firstValues() const;
    const Purchase *purchaseWith(const QString &key) const;
    std::optional<Supplier> supplier() const;
    QList<InventoryItem> missingLow() const;
    bool hasLine(const QString &itemId) const;
    void add(const InventoryItem &item, double quantity);
    LineValues *lineOf(const QString &itemId);
    Purchase typed() const;
    QString labelOr(const char *otherwise) const;            // of the order that is open here
    QString accountName() const;                             // that pays

    bool m_isBill = false, m_fillsLow = false, m_isBrief = false, m_isOpen = false;
    QString m_purchaseKey, m_shortOf, m_supplierId;
    QString m_newKey;                        // the same for each press, so that it is stored once
    QString m_knownSupplier;                 // by whose terms the payment stands
    std::optional<Purchase> m_purchase;      // as it was opened
    Shown<QList<Purchase>> m_purchases;
    Shown<ById<Supplier>> m_suppliers;
    Shown<ById<InventoryItem>> m_items;
    Shown<ById<MoneyAccount>> m_accounts;
    RowList<PurchaseLineRow> m_rows;
    QBasicTimer m_others;                    // lines that don't show yet
};
