#pragma once
// Billing tables with guests, and what goes to the kitchen for them. Each command is one transaction, and throws
// ValidationException with the sentence to show when it can't be done; nothing is stored then.
#include "features/billing/kitchen_changes.h"
#include "features/selling/bill_booking.h"
#include "features/tables/table_commands.h"

// A table as the screen shows it.
struct SeenTable {
    QString id, name;
    RunOrder order;
    operator Guests() const { return {id, order.no, order.by.id}; }
};

// What its next bill begins with: all that is not billed yet. What was changed by hand on a bill that waits for its payment stays so.
QList<BillLine> linesToBill(const RunOrder &order, const std::optional<Bill> &printed);

// Before anybody is asked to pay: throws when another device has billed these lines, moved the guests or taken something off.
void checkTable(Tx &tx, const Desk &desk, const SeenTable &table, const QList<BillLine> &lines);

// The bill of all that is on the table. Paid now, it frees the table; else the table waits with it for the payment. What was added on it
// goes to the table first, on a KOT of its own, and what was taken off leaves the table.
// `shown`: the printed bill that it completes, as the screen has it. `approval`: by a manager, for those who may not take items off KOTs.
Bill billTable(Tx &tx, const Desk &desk, const Menu &menu, const SeenTable &table, BillContent content, bool payLater,
               const std::optional<Bill> &shown = {}, const std::optional<QString> &approval = {});

// A paid bill of some of it. The last one frees the table.
Bill partBill(Tx &tx, const Desk &desk, const Menu &menu, const SeenTable &table, BillContent content);

// The table at which the guests of a printed bill sit by now, and the operation that frees it once they have paid.
struct WaitingTable {
    QString id;
    RunOrder order;
};
std::optional<WaitingTable> tableWaitingFor(const TableStates &tables, const QString &billId);
JsonObject closingAfter(const Bill &bill, const RunOrder &order);

// Frees the table whose printed bill this was, wherever its guests sit by now. KOTs that came after the bill stay on the table, and so
// does what is saved for later, unless the person has agreed to drop it.
void closePrintedTable(Tx &tx, const Desk &desk, const Bill &bill, const QList<HeldItems> &dropped);

// Frees a table where nothing is left to bill, or drops what is on it. What its guests have paid already and still wait for stays with the
// kitchen, and what a colleague has saved for later since stays at the table. As in table_commands.h, each finds the guests wherever they sit
// by then, and gives the id by which the server answers.
QString closeTable(Tx &tx, const QString &restaurantId, const SeenTable &table, const Actor &actor);
QString cancelTable(Tx &tx, const QString &restaurantId, const SeenTable &table, const std::optional<QString> &approval, const Actor &actor);

QString stillDueAt(Tx &tx, const Desk &desk, const QString &tableId);        // "T6 still has KOT #88, ₹63"; empty when its guests owe nothing
void updatePrintedTable(Tx &tx, const Desk &desk, const Bill &before, const Bill &after);       // its dishes, its total and its customer

// New lines of a bill, beside those that it had, go to the kitchen: on the order of this table, or without one on a number alone. They are
// changed to how they were sent. Gives the KOT's number, or 0 when nothing is new.
qint64 orderAdded(Tx &tx, const Desk &desk, const QString &tableId, QList<BillLine> &lines, const QList<BillLine> &before);
// What was taken off the printed bill of a table: nobody has to make it any more.
void stopCooking(Tx &tx, const Desk &desk, const QString &tableId, const RunOrder &order, const QString &billId, const QList<KotLines> &off);

// Where the guests still sit of whose order a bill had a part, or all. What is no longer on it is due there again, unless the bill of the
// rest is printed.
struct TableOfBill {
    QString title;                           // empty: they have left
    bool isPrinted = false;
    bool isDueAgain() const { return !title.isEmpty() && !isPrinted; }
    QString told(const QString &dishes) const;               // " …", to end a notice; empty when they have left
};
TableOfBill tableOfBill(Tx &tx, const QString &restaurantId, const Bill &bill);

struct KotOptions {
    bool direct = false;                     // onto the bill, past the kitchen
    bool takeaway = false;
    std::optional<QString> fromHeld = {};    // the saved items that are sent
    QString note = {};
    std::function<void(Tx &)> alongside = {};   // what else is stored with it
};
struct SentKot {
    qint64 no = 0;
    QList<BillLine> lines = {};              // as the table has them
    QString changeId = {};                   // by which the server answers it
};
SentKot sendKot(Tx &tx, const Desk &desk, const QString &tableId, const QList<BillLine> &lines, const KotOptions &options = {});
void holdItems(Tx &tx, const Desk &desk, const QString &tableId, const QList<BillLine> &lines, const QString &note);
