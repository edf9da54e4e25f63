// What the kitchen needs: ordered, delivered, made of other things, spoilt and counted. And how suppliers get their money.
#include "cloud/demo/month/month.h"
#include "core/money/money.h"
#include "features/data/records.h"
#include "features/inventory/production.h"
#include "features/inventory/stock_commands.h"
#include "features/purchases/supplier_money.h"
#include <QUuid>

namespace cloud {

namespace {

// Amounts are in hundredths of a rupee, so 4350 * rupee is 435000.
constexpr qint64 rupee = 100;

// The rhythm in which one supplier delivers. Deliveries fall on today plus next, and on the days a
// multiple of every before that. With every 7, next 1 and ordered 3 they arrive tomorrow and six
// days ago, and were ordered two and nine days ago. keepStock() works out the days from this.
struct Round {
    const char *supplier;
    int every, next;                     // days between two deliveries, and from today to the next one
    int ordered;                         // days before
    const char *paidFrom = "";           // at the door
};
constexpr Round rounds[] = {
    {"SUPVEG", 1, 1, 1, "UPIGPA"}, {"SUPDRY", 1, 1, 1}, {"SUPMEA", 2, 2, 1}, {"SUPFSH", 3, 2, 1}, {"SUPSWT", 4, 3, 1, "UPIGPA"},
    {"SUPBEV", 7, 1, 3}, {"SUPGRO", 3, 2, 1}, {"SUPOIL", 5, 3, 1}, {"SUPSPI", 7, 5, 2},
};

Buyer buyerAt(const Desk &desk)
{
    return {desk.restaurant, desk.actor};
}

// Records count in milliseconds, while Month counts in seconds. Gives hour 0 of the day.
qint64 milliseconds(QDate day)
{
    return 1000 * Month::timeOn(day, 0);
}

// The price wavers between 96 and 106 percent of the usual cost and comes out in whole rupees. At
// a cost of 4000 and a chance of 103, 40 * 103 + 50 is 4170, which makes 41 rupees or 4100.
// Fractions of a rupee in the cost are dropped first.
PurchaseLine lineFor(Month &month, const InventoryItem &item, double qty)
{
    const qint64 rupees = (item.cost / rupee * month.chance.between(96, 106) + 50) / 100;
    return {.itemId = item.id, .qty = qty, .unitCost = rupees * rupee, .name = item.name, .unit = item.unit};
}

// What is there besides the reserve.
double usualOf(const InventoryItem &item)
{
    // Goes below zero once the reserve has been used, and then shoppingList() orders more than the
    // usual amount.
    return round3(item.qty - demoReserve(item.id));
}

// Of what they sell all that runs down.
QList<PurchaseLine> shoppingList(Tx &tx, const Desk &desk, Month &month, const QString &supplierId)
{
    // An item is bought when less than 85 percent of its usual amount is left, and then in whole
    // units, rounded up. With 20 as usual and 16.5 left, 16.5 is below 17, so 4 are ordered and
    // the shelf ends slightly fuller than before. Each item of the full shelves must have its
    // record at the till, as the result is used without a check.
    QList<PurchaseLine> list;
    for (const InventoryItem &full : month.fullShelves)
        if (full.supplierId == supplierId)
            if (const double left = usualOf(*recordWith<InventoryItem>(tx, desk.restaurantId(), full.id)); left < 0.85 * usualOf(full))
                list << lineFor(month, full, std::ceil(usualOf(full) - left));
    return list;
}

// Works on its own copy of the order, so the caller's stays as it was. The order needs a supplier
// and at least one line, because the first line is looked up even when nothing is short.
void receive(Month &month, Purchase order, const QString &paidFrom, bool isShort = false)
{
    month.by(month.manager, [&](Tx &tx, const Desk &desk) {
        if (PurchaseLine &line = order.lines.first(); isShort) {
            // The wanted amount is kept before the delivered one is halved: of 7 ordered, 3
            // arrive. This has to come before the tax, which is taken from what was really
            // delivered.
            line.ordered = line.qty;
            line.qty = std::floor(line.qty / 2);
        }
        order.billNo = QString::number(month.chance.between(100, 4999));
        // Only a supplier with a gstin charges tax. It is contained in the prices at 5 percent,
        // hence 5 parts of 105: a total of 1050 has 50 in it.
        if (recordWith<Supplier>(tx, desk.restaurantId(), *order.supplierId)->gstin)
            order.tax = shareOf(order.linesTotal(), 5, 105);
        receivePurchase(tx, desk.restaurantId(), buyerAt(desk), {.purchase = order, .paidFrom = paidFrom});
    });
}

// Saves and sends the order now, and plans its delivery as an event of its own. That event holds
// copies of the order and the round, since it runs long after this has returned.
void orderFor(Month &month, const Round &round, QDate arrival)
{
    const auto order = month.by(month.manager, [&](Tx &tx, const Desk &desk) -> std::optional<Purchase> {
        const auto supplier = recordWith<Supplier>(tx, desk.restaurantId(), round.supplier);
        const Purchase wanted{.key = QUuid::createUuid().toString(QUuid::WithoutBraces), .createdAt = desk.clock.milliseconds(), .supplierId = supplier->id,
                              .supplierName = supplier->name, .lines = shoppingList(tx, desk, month, supplier->id), .expectedAt = milliseconds(arrival)};
        // Nothing has run low: there is no order, and so no delivery either.
        if (wanted.lines.isEmpty())
            return std::nullopt;
        const Purchase saved = saveOrder(tx, desk.restaurantId(), buyerAt(desk), {}, wanted, true);
        markSent(tx, desk.restaurantId(), saved.key);
        return saved;
    });
    // Yesterday is when things go wrong: the delivery of SUPGRO doesn't come, so its order stays
    // open, and SUPDRY brings only half of its first line.
    const bool isYesterday = arrival == month.today.addDays(-1);
    if (!order || (isYesterday && order->supplierId == u"SUPGRO"))       // their lorry has broken down
        return;
    // Between 8:00 and 9:29, before cookAhead() needs the goods at 10:00. An arrival after the
    // present doesn't happen, which leaves the latest orders still on their way.
    month.at(Month::timeOn(arrival, 8, month.chance.below(90)), [&month, order, round, isYesterday] {
        receive(month, *order, round.paidFrom, isYesterday && order->supplierId == u"SUPDRY");
    });
}

void cookAhead(Month &month)
{
    month.by(month.manager, [&](Tx &tx, const Desk &desk) {
        // Read once for the whole round. Batches recorded further down don't change this copy, so
        // each item is judged by what was there before the cooking began.
        const ById<InventoryItem> items = allRecords<InventoryItem>(tx, desk.restaurantId());
        for (const InventoryItem &full : month.fullShelves) {
            const InventoryItem &now = *items.find(full.id);
            // Items without a recipe are bought, not made. The others are made again once 60
            // percent of the usual amount or less is left.
            if (now.recipe.isEmpty() || usualOf(now) > 0.6 * usualOf(full))
                continue;
            // The reserve is in both quantities and cancels out. With 10 when full and 4.5 now, 6
            // are made.
            const double made = std::ceil(full.qty - now.qty);
            recordBatch(tx, desk.restaurantId(), {.itemId = now.id, .qty = made, .inputs = recipeFor(now, made, items)});
        }
    });
}

void throwAway(Month &month)
{
    // One of these is drawn for each call, and keepStock() plans up to two calls for a day.
    constexpr std::tuple<const char *, double, WasteReason, const char *> losses[] = {
        {"TOMATO", 4, WasteReason::Spoiled, "Bottom of the crate"}, {"GREENS", 2, WasteReason::Spoiled, ""}, {"MILK", 5, WasteReason::Spoiled, "Curdled"},
        {"CURD", 2.5, WasteReason::Expired, ""}, {"DHANIA", 1, WasteReason::Spoiled, ""}, {"CHICKEN", 2.4, WasteReason::Spoiled, "Fridge was open overnight"},
        {"BATTER", 4, WasteReason::Leftover, "Too sour"}, {"SAMBAR", 5, WasteReason::Leftover, ""}, {"PANEER", 1.2, WasteReason::Expired, ""},
        {"EGG", 30, WasteReason::Damaged, "Tray fell"}, {"MAKHANI", 2, WasteReason::Leftover, ""}, {"RICE", 3, WasteReason::Leftover, "Cooked too much"}};
    const auto &[item, qty, reason, note] = month.chance.oneOf(losses);
    month.by(month.cashier, [&](Tx &tx, const Desk &desk) { waste(tx, desk.restaurantId(), item, qty, reason, note); });
}

// What is worth it: a little less is there than there should be.
void countShelves(Month &month)
{
    month.by(month.manager, [&](Tx &tx, const Desk &desk) {
        StockUse counted;
        for (const char *id : {"CHICKEN", "MUTTON", "PRAWN", "PANEER", "BUTTER", "GHEE", "CHEESE", "CASHEW", "RICE", "OIL", "WATER", "EGG"}) {
            const InventoryItem item = *recordWith<InventoryItem>(tx, desk.restaurantId(), id);
            // Between 96.5 and 100.3 percent of what the books say, so now and then slightly more
            // is found. A stock below zero in the books is counted as nothing.
            const double there = std::max(0.0, item.qty * month.chance.between(965, 1003) / 1000);
            // Pieces are counted whole, and the rest in steps of 0.05: 12.152 becomes 243 / 20,
            // which is 12.15.
            counted[id] = item.unit == u"pcs" ? std::round(there) : std::round(there * 20) / 20;
        }
        count(tx, desk.restaurantId(), counted, "Weekly count");
    });
}

void readLabels(Month &month)
{
    // Days from today, not from the day on which the labels are read. CHEESE at -1 is therefore
    // past its date at present, and MILK has until tomorrow.
    constexpr std::pair<const char *, int> days[] = {{"CHEESE", -1}, {"MILK", 1}, {"CURD", 4}, {"CREAM", 6}, {"MANGO", 20}, {"KULFI", 45}};
    month.by(month.manager, [&](Tx &tx, const Desk &desk) {
        for (const auto &[id, left] : days) {
            // Read afresh and saved in the same command, so that only the expiry changes and the
            // current stock is kept.
            InventoryItem item = *recordWith<InventoryItem>(tx, desk.restaurantId(), id);
            item.expiry = month.today.addDays(left);
            saveItem(tx, desk.restaurantId(), item);
        }
    });
}

// Some chicken was not fresh: it goes back, and the supplier takes it off his bill.
void sendBack(Month &month)
{
    month.by(month.manager, [&](Tx &tx, const Desk &desk) {
        for (const Purchase &bill : purchasesNow(tx, desk.restaurantId())) {
            const auto line = std::ranges::find(bill.lines, QStringLiteral("CHICKEN"), &PurchaseLine::itemId);
            // Takes the first received bill with at least 3 of CHICKEN on it. The bill that
            // oweFromBefore() writes without a supplier id has only prawns, so the supplier looked
            // up below is there.
            if (!bill.isReceived() || line == bill.lines.end() || line->qty < 3)
                continue;
            sendStockBack(tx, desk.restaurantId(), buyerAt(desk), bill.key, {{line->itemId, 3}});
            // The stock goes back first, then the money. The amount comes from the price on this
            // very bill, not from the item's usual cost: at 240 rupees a unit it is 720 rupees.
            recordSupplierMoney(tx, desk.restaurantId(), buyerAt(desk),
                                {.supplier = *recordWith<Supplier>(tx, desk.restaurantId(), *bill.supplierId), .mode = SupplierMoneyMode::DebitNote,
                                 .amount = 3 * *line->unitCost, .billKey = bill.key, .note = "3 kg chicken sent back"});
            // One return is enough, and without this each fitting bill would get one.
            return;
        }
    });
}

}

// Bills that wait since long before, for good reasons or none.
void oweFromBefore(Month &month)
{
    // These bills had no order before them and go straight to receive(). The supplier and the list
    // are copied into the event, which runs only after this function has ended.
    const auto deliver = [&month](int ago, const char *supplier, const QList<std::pair<QString, double>> &what) {
        month.at(Month::timeOn(month.today.addDays(-ago), 11), [&month, supplier = QString(supplier), what] {
            Purchase bill{.key = QUuid::createUuid().toString(QUuid::WithoutBraces), .createdAt = 1000 * month.now(), .supplierId = supplier};
            for (const InventoryItem &item : month.fullShelves)
                for (const auto &[id, qty] : what)
                    if (id == item.id)
                        bill.lines << lineFor(month, item, qty);
            receive(month, bill, {});
        });
    };
    // Both are older than the 31 days of paySuppliers(). It pays something on the one of SUPGRO
    // only, and the one of SUPOIL stays open.
    deliver(74, "SUPOIL", {{"OIL", 15}, {"GHEE", 4}});
    deliver(43, "SUPGRO", {{"RICE", 30}, {"ATTA", 20}, {"TOORDAL", 10}});
    month.at(Month::timeOn(month.today.addDays(-40), 12), [&month] {
        month.by(month.owner, [&](Tx &tx, const Desk &desk) {
            const Supplier spices = *recordWith<Supplier>(tx, desk.restaurantId(), "SUPSPI");
            recordSupplierMoney(tx, desk.restaurantId(), buyerAt(desk),
                                {.supplier = spices, .mode = SupplierMoneyMode::AddDues, .amount = 4350 * rupee, .note = "From the old book"});
            // Before suppliers had accounts a bill just stayed unpaid.
            putPurchase(tx, desk.restaurantId(), {.key = QUuid::createUuid().toString(QUuid::WithoutBraces), .status = PurchaseStatus::Received,
                        .createdAt = desk.clock.milliseconds(), .supplierName = "Balaji Cold Storage", .lines = {{.itemId = "PRAWN", .qty = 4, .unitCost = 670 * rupee,
                        .name = "Prawns", .unit = "kg"}}, .billNo = "118", .paidFrom = "", .receivedAt = desk.clock.milliseconds()});
        });
    });
}

void keepStock(Month &month, QDate day)
{
    const int ago = int(day.daysTo(month.today));
    // The event runs later, so it keeps a copy of act, but refers to the month, which has to
    // outlive its events.
    const auto at = [&](int hour, int minute, auto act) { month.at(Month::timeOn(day, hour, minute), [&month, act] { act(month); }); };
    at(10, 0, cookAhead);
    // The arrival lies ago - ordered days back, and this asks whether that day belongs to the
    // supplier's rhythm. For SUPBEV, ago 9 gives 9 + 1 - 3 = 7, which 7 divides, so the order goes
    // out for six days ago. The reference to the round may be kept, as the table lasts as long as
    // the program.
    for (const Round &round : rounds)
        if ((ago + round.next - round.ordered) % round.every == 0)
            at(21, 50, [&round, arrival = day.addDays(round.ordered)](Month &month) { orderFor(month, round, arrival); });
    for (int loss = month.chance.between(0, 2); loss > 0; --loss)
        at(22, 40, throwAway);
    // On the days 4, 11, 18 and so on before today, after the losses of 22:40 have been written
    // off.
    if (ago % 7 == 4)
        at(23, 30, countShelves);
    if (ago == 9)
        at(10, 30, sendBack);
    if (ago == 1)
        at(19, 0, readLabels);
}

// Once a week those get their money whose day has come. What is left from before is paid bit by bit.
void paySuppliers(Month &month, QDate day)
{
    // The days 3, 10, 17 and so on before today.
    if (day.daysTo(month.today) % 7 != 3)
        return;
    month.at(Month::timeOn(day, 16, 20), [&month] {
        month.by(month.manager, [&](Tx &tx, const Desk &desk) {
            const QList<Purchase> purchases = purchasesNow(tx, desk.restaurantId());
            // Old is measured from today and not from the day of payment, so a bill counts the
            // same in every weekly round.
            const qint64 now = desk.clock.milliseconds(), oldest = milliseconds(month.today.addDays(-31));
            for (const SupplierWithDues &one : suppliersWithDues(allRecords<Supplier>(tx, desk.restaurantId()), desk.restaurant, purchases))
                for (const OpenBill &open : one.dues.bills) {
                    const bool isOld = open.bill.arrivedAt() < oldest;
                    // A bill that isn't old is paid in full once it is due. Of the old ones only
                    // those of SUPGRO get 2000 rupees, and only while nothing has been paid on
                    // them, so a later week doesn't pay again.
                    if (isOld ? open.bill.paidAgainst == 0 && one.supplier.id == u"SUPGRO" : open.bill.dueAt <= now)
                        recordSupplierMoney(tx, desk.restaurantId(), buyerAt(desk),
                                            {.supplier = one.supplier, .amount = isOld ? 2000 * rupee : open.left, .accountId = "BANKCA", .billKey = open.bill.key});
                }
        });
    });
}

}
