#pragma once
// An order or a supplier's bill as somebody types it, and the purchase that it makes.
#include "features/purchases/purchase.h"
#include <QDate>
#include <QObject>

struct InventoryItem;
struct Supplier;

struct LineValues {
    PurchaseLine line;                       // as it was before anybody typed
    QString quantity = {}, price = {};

    static LineValues of(const PurchaseLine &line);
    static LineValues of(const InventoryItem &item, double quantity);
    PurchaseLine typed() const;
    bool operator==(const LineValues &) const = default;
};

struct PurchaseValues {
    Q_GADGET
    Q_PROPERTY(QString supplierId MEMBER supplierId FINAL)
    Q_PROPERTY(QString billNo MEMBER billNo FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)           // of the bill; empty: what the lines come to
    Q_PROPERTY(QString tax MEMBER tax FINAL)
    Q_PROPERTY(QString payment MEMBER payment FINAL)         // an account; empty: later
    Q_PROPERTY(QString paidNow MEMBER paidNow FINAL)         // empty: all of it
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(bool keepsRest MEMBER keepsRest FINAL)        // what didn't come stays on order
public:
    QString supplierId = {}, billNo = {}, amount = {}, tax = {}, payment = QStringLiteral("cash"), paidNow = {}, note = {};
    bool keepsRest = true;
    QDate expected = {};                     // the delivery
    QList<LineValues> lines = {};

    static PurchaseValues of(const Purchase &purchase, bool isReceived);     // it came: its quantities now are those that were ordered
    Purchase on(Purchase purchase, const Supplier *supplier) const;          // what was typed, written over it
    bool paysNow() const { return !payment.isEmpty() && !supplierId.isEmpty(); }     // all or a part
    std::optional<qint64> paid() const;                                      // when it pays now; nothing: all
    QList<std::pair<QString, QString>> complaints(const QString &symbol) const;      // about a bill, by field
    bool operator==(const PurchaseValues &) const = default;
};
