#pragma once
// Which dishes of a table's KOT are on paper. Where several devices print it, each says on the board of print jobs what it has printed, and who
// finds all of it there tells the table.
#include "core/async/task.h"
#include "core/db/tx.h"
#include "features/printing/print_stations.h"
#include "features/staff/actor.h"
#include "features/tables/run_order.h"

struct Menu;

// Where the guests of a KOT sit by now: they may have moved since it was sent from that table.
QString tableOfKot(const TableStates &tables, const QString &tableId, qint64 kotNo, qint64 order = 0);       // its number; 0: unknown

QList<BillLine> linesOnPaper(Tx &tx, const QString &restaurantId, const std::optional<QString> &tableId, const KotSlip &kot);
void markPrintedAgain(KotSlip &kot, const QList<BillLine> &onPaper);     // or they would be cooked twice

// What the kitchen has not heard yet of a KOT that was sent to a device that prints: what is on no paper, less what is served or taken off by now.
KotPrint stillToTell(Tx &tx, const QString &restaurantId, const PrintJob &job);

// What somebody has to do as a job hasn't printed yet: tell the kitchen, or look at the printer. Nothing: it has, or nobody needs it any more.
// `isHeard`: this device would know if it had; else the kitchen has to be asked.
QString inPlaceOf(Tx &tx, const QString &restaurantId, const QString &jobId, bool isHeard = true);

// Who has got a KOT already, or will print it yet. What changes on it has to come after it, and what is sent again as well.
KotTakers takersOf(Tx &tx, const QString &restaurantId, const KotSlip &kot, const Menu &menu);

// Less what this device has printed as cancelled since `milliseconds`, for others: whoever prints the KOT after that would have it cooked for nobody.
KotPrint withoutCancelled(Tx &tx, const QString &restaurantId, KotPrint wanted, qint64 milliseconds);

// KOTs of which this device has printed some, and that are all on paper, though their table doesn't know it.
struct PrintedKot {
    QString tableId;                         // where its guests sit by now
    qint64 order = 0, no = 0;
    bool operator==(const PrintedKot &) const = default;
};
QList<PrintedKot> printedKotsToTell(Tx &tx, const QString &restaurantId);
QString tellTables(Tx &tx, const QString &restaurantId, const QList<PrintedKot> &kots, const Actor &actor);
