#pragma once
// What guests do with the QR code on their table: order, and call a waiter. An order becomes a KOT of the table once staff
// accept it, and the server decides that at once.
#include "features/billing/bill_line.h"
#include "features/orders/orders_repository.h"
#include "features/tables/floor.h"
#include "features/tables/table_commands.h"

struct QrOrder {
    QString id, tableId;
    qint64 at = 0;                           // seconds
    QString name = QStringLiteral("Guest"), phone = {};
    QList<BillLine> lines = {};
    std::optional<QString> note = {};
    std::optional<Guests> guests = {};       // who sat there: they may be moved before it is accepted

    QString tableNow(const TableStates &tables) const;   // empty: they have left
    QString whereText(const Floor &floor, const TableStates &tables) const;      // "Table T4 · its guests have left"
    static std::optional<QrOrder> fromJson(const QString &id, const Json &value);   // nothing for a broken document
    QString phoneText() const;               // "98450 12345"
    qint64 amount() const;                   // as the menu has it
    bool operator==(const QrOrder &) const = default;
};

QList<QrOrder> waitingOrders(Tx &tx, const QString &restaurantId);
std::shared_ptr<Live<QList<QrOrder>>> qrOrdersProvider(Providers &providers, const QString &restaurantId);   // the oldest first
QList<QrOrder> stillWaiting(QList<QrOrder> orders, qint64 now);      // a page that stays open drops those whose guests have left by now
bool haveGuestsLeft(qint64 orderedAt, qint64 now);                   // both in seconds

// What to tell the person when the order stays as it was; nothing when the server has decided.
Task<std::optional<OrdersRepository::Refusal>> acceptQr(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QrOrder order, qint64 day, qint64 kotNo);
Task<std::optional<OrdersRepository::Refusal>> rejectQr(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QrOrder order);
void withdrawDecisions(Tx &tx, const QString &restaurantId);         // that a program which ended has left queued: they don't count hours later

// Since when each table waits for a waiter, in seconds.
using WaiterCalls = QHash<QString, qint64>;
std::shared_ptr<Live<WaiterCalls>> callsProvider(Providers &providers, const QString &restaurantId);
WaiterCalls stillWaiting(WaiterCalls calls, qint64 now);
QString clearCall(Tx &tx, const QString &restaurantId, const QString &callId);

QString guestsText(qint64 orders, const QStringList &callingTables);   // "2 QR orders waiting · Waiter called · T1, T4"
