/*
 * Checks the commands that change stock from both sides: the quantity kept on the device and the
 * operation queued for the server. queued() returns the operations since its last call and empties
 * them, so a bare call clears what a preparation left behind. A later test feeds operations
 * straight to applyStock(), as if they came from elsewhere, and the last ones cover edits and
 * batches.
 */
#include "features/billing/bill_models.h"
#include "features/money/money_commands.h"
#include "features/inventory/production.h"
#include "features/inventory/stock_commands.h"
#include "features/data/data_test.h"
#include "features/data/operations.h"
#include "features/data/inventory_item.h"

namespace {

// Each test starts with 10 kg of three items and an empty queue.
struct StockCommands : DataTest {
    void SetUp() override
    {
        for (const char *id : {"rice", "milk", "dough"})
            saveItem(tx, rid, {.id = id, .name = id, .unit = "kg"}, 10);
        queued();
    }
    double qty(const QString &id) { return item(id).qty; }
};

}

TEST_F(StockCommands, ABillTakesStockAndGivesItBack)
{
    // Quantities are rounded to three decimals, so 0.30049 becomes 0.3, and the line of 0 is
    // dropped. The operation carries a positive quantity; its type decides whether stock falls or
    // rises.
    recordBill(tx, rid, MoveType::Sale, {{"rice", 0.30049}, {"milk", 0}}, {.billId = "b1", .note = "Bill A-1"});
    EXPECT_EQ(queued(), R"({"op":"move","t":"sale","lines":[["rice",0.3]],"nt":"Bill A-1","ref":"b1"})");
    EXPECT_EQ(qty("rice"), 9.7);
    // An id given by the caller becomes the id of the queued change.
    recordBill(tx, rid, MoveType::Voided, {{"rice", 0.3}}, {.billId = "b1", .note = "Cancelled A-1", .id = "fixed"});
    EXPECT_EQ(pendingChangesOf(tx, rid, {"stock"}).front().id, "fixed");
    EXPECT_EQ(qty("rice"), 10);
    queued();
    recordBill(tx, rid, MoveType::Sale, {}, {.billId = "b2", .note = "Bill A-2"});
    EXPECT_EQ(queued(), "");
}

TEST_F(StockCommands, OrdersStopTakingADeletedItem)
{
    deleteItem(tx, rid, "milk");
    queued();
    // The line of the deleted item is left out and the rest still goes through. When no line
    // remains, as below, nothing is queued.
    recordBill(tx, rid, MoveType::Sale, {{"rice", 1}, {"milk", 1}}, {.billId = "b1", .note = ""});
    EXPECT_EQ(queued(), R"({"op":"move","t":"sale","lines":[["rice",1.0]],"ref":"b1"})");
    recordBill(tx, rid, MoveType::Voided, {{"milk", 1}}, {.billId = "b1", .note = ""});
    EXPECT_EQ(queued(), "");
}

TEST_F(StockCommands, OnlyANewItemHasAnOpeningQuantity)
{
    const InventoryItem salt{.id = "salt", .name = "Salt"};
    // The item is queued before its opening move, which refers to it. Saving it again ignores the
    // 2.5, so stock isn't added twice.
    saveItem(tx, rid, salt, 2.5);
    EXPECT_EQ(queued(), R"({"op":"item","item":"salt","data":{"n":"Salt","u":"pcs"}})" "\n"
                        R"({"op":"move","t":"open","lines":[["salt",2.5]]})");
    saveItem(tx, rid, salt, 2.5);
    EXPECT_EQ(queued(), R"({"op":"item","item":"salt","data":{"n":"Salt","u":"pcs"}})");
    deleteItem(tx, rid, "salt");
    // Deleting keeps the document with its quantity and only marks it.
    EXPECT_EQ(item("salt"), (InventoryItem{.id = "salt", .name = "Salt", .qty = 2.5, .deleted = true}));
    EXPECT_TRUE(getDoc(tx, rid, "inv", "salt")->deleted);
}

TEST_F(StockCommands, StockComesGoesAndIsCounted)
{
    // The rows build on each other, so moving one changes the numbers after it. Rice goes 10, 15,
    // 16, 14 and is then counted as 12.345. Lines of zero or less are dropped from deliveries, but
    // a count keeps its 0, since an empty shelf is a result. Notes are cut at 120 characters, or
    // 200 for production, and supplier ids at 64.
    const struct {
        std::function<void()> command;
        std::string operation;
        double rice, milk, dough;
    } cases[] = {
        {[&] { stockIn(tx, rid, {"rice", 5, 1250}, "n"); }, R"({"op":"move","t":"in","lines":[["rice",5.0,1250]],"nt":"n"})", 15, 10, 10},
        {[&] { stockInLines(tx, rid, {{"rice", 0}, {"milk", -1}, {"milk", 1.23456}}, QString(130, 'n'), QString(70, 's')); },
         R"({"op":"move","t":"in","lines":[["milk",1.235]],"nt":")" + std::string(120, 'n') + R"(","sp":")" + std::string(64, 's') + "\"}", 15, 11.235, 10},
        {[&] { stockInLines(tx, rid, {{"rice", 1}}, "", ""); }, R"({"op":"move","t":"in","lines":[["rice",1.0]]})", 16, 11.235, 10},
        {[&] { stockReturnLines(tx, rid, {{"rice", 2}}, "", "po1"); }, R"({"op":"move","t":"ret","lines":[["rice",2.0]],"ref":"po1"})", 14, 11.235, 10},
        {[&] { stockReturnLines(tx, rid, {{"rice", 0}}, "", "po1"); }, "", 14, 11.235, 10},
        {[&] { waste(tx, rid, "milk", 0.235, WasteReason::Spoiled, ""); }, R"({"op":"move","t":"waste","lines":[["milk",0.235]],"rs":"spoiled"})", 14, 11, 10},
        {[&] { produce(tx, rid, "dough", 4, {{"milk", 1.5}, {"rice", 0}}, QString(250, 'n')); },
         R"({"op":"prod","out":["dough",4.0],"use":[["milk",1.5]],"nt":")" + std::string(200, 'n') + "\"}", 14, 9.5, 14},
        {[&] { count(tx, rid, {{"dough", 0}, {"rice", 12.3454}}, ""); }, R"({"op":"count","lines":[["dough",0.0],["rice",12.345]]})", 12.345, 9.5, 0},
    };
    for (const auto &c : cases) {
        c.command();
        EXPECT_EQ(queued(), c.operation);
        EXPECT_EQ(std::tuple(qty("rice"), qty("milk"), qty("dough")), std::tuple(c.rice, c.milk, c.dough)) << c.operation;
    }
    // Later deliveries without a price leave the cost of the first one in place.
    EXPECT_EQ(item("rice").cost, 1250);
    EXPECT_EQ(item("milk").supplierId, QString(64, 's'));
}

// What peers and the server's other tills send may hold anything.
TEST_F(StockCommands, OperationsThatMakeNoSenseChangeNothing)
{
    // These rows also run in order on the same rice. Three lines of 0.1 add up to exactly 9.7,
    // production that uses its own output gives 9.6 + 0.4 - 1 = 9, and of two counts for one item
    // the first holds. Wrong types, unknown items and unknown operations change nothing.
    const struct {
        const char *operation;
        double rice;
    } cases[] = {
        {R"({"op":"move","t":"sale","lines":[["rice",0.1],["rice",0.1],["rice",0.1]]})", 9.7},
        {R"({"op":"move","t":"sale","lines":[["rice",0.1,99]]})", 9.6},
        {R"({"op":"move","t":"adj","lines":[["rice",3]]})", 9.6},
        {R"({"op":"move","t":"steal","lines":[["rice",3]]})", 9.6},
        {R"({"op":"move","t":"in","lines":[["rice","3"],["rice"],7,["ghost",3]]})", 9.6},
        {R"({"op":"prod","out":["rice",0.4],"use":[["rice",1]]})", 9},
        {R"({"op":"count","lines":[["rice",7],["rice",8]]})", 7},
        {R"({"op":"dance","item":"rice"})", 7},
        {R"({"op":"del","item":"ghost"})", 7},
    };
    for (const auto &c : cases) {
        applyStock(tx, rid, parseJsonObject(c.operation));
        EXPECT_EQ(qty("rice"), c.rice) << c.operation;
    }
    // The 99 sent along with a sale must not become the item's cost.
    EXPECT_EQ(item("rice").cost, 0);
    EXPECT_EQ(getDoc(tx, rid, "inv", "ghost"), std::nullopt);
}

TEST_F(StockCommands, AnEditLeavesAloneWhatOthersChanged)
{
    const InventoryItem opened = item("milk");
    stockInLines(tx, rid, {{"milk", 5, 6200}}, "", "dairy");                 // a delivery, while the form was open
    InventoryItem typed = opened;
    typed.name = "Milk, full cream";
    // Only the fields that differ between opened and typed are written. The name changes, while
    // the delivery's quantity, cost and supplier stay, although typed still holds the old ones.
    editItem(tx, rid, opened, typed);
    EXPECT_EQ(item("milk"), (InventoryItem{.id = "milk", .name = "Milk, full cream", .unit = "kg", .qty = 15, .cost = 6200, .supplierId = "dairy"}));
    queued();
    editItem(tx, rid, typed, typed);
    EXPECT_EQ(queued(), "");
    deleteItem(tx, rid, "milk");
    EXPECT_EQ(refusalOf([&] { editItem(tx, rid, opened, typed); }), "This item was deleted.");
}

TEST_F(StockCommands, ABatchKeepsEvenAPinchInItsRecipe)
{
    queued();
    recordBatch(tx, rid, {.itemId = "dough", .qty = 5000, .inputs = {{"rice", 4}, {"milk", 0.05}}, .note = "Anil", .keepsRecipe = true});
    // The recipe is kept per unit made: 4 / 5000 is 0.0008 and 0.05 / 5000 is 0.00001. Rounded to
    // three decimals like stock, both would be lost or distorted.
    EXPECT_EQ(item("dough").recipe, (QList<StockLink>{{"rice", 0.0008}, {"milk", 0.00001}}));
    EXPECT_EQ(std::tuple(qty("dough"), qty("rice"), qty("milk")), std::tuple(5010, 6, 9.95));
    queued();

    ById<InventoryItem> items;
    for (const char *id : {"rice", "milk", "dough"})
        items.add(item(id));
    // Scales the recipe back up: 0.00001 for each of 10000 is 0.1 of milk.
    const QList<StockLink> next = recipeFor(item("dough"), 10000, items);
    EXPECT_NEAR(next[1].qty, 0.1, 1e-9);
    deleteItem(tx, rid, "milk");
    // The list gets milk again, now marked deleted, and the recipe leaves it out.
    items.add(item("milk"));
    EXPECT_EQ(recipeFor(item("dough"), 0, items).size(), 1);
    queued();

    EXPECT_EQ(refusalOf([&] { recordBatch(tx, rid, {.itemId = "dough", .qty = 0, .inputs = {{"rice", 1}}}); }), "Enter how much was made.");
    EXPECT_EQ(refusalOf([&] { recordBatch(tx, rid, {.itemId = "dough", .qty = 1}); }), "Add at least one thing that went into it.");
    EXPECT_EQ(refusalOf([&] { recordBatch(tx, rid, {.itemId = "milk", .qty = 1, .inputs = {{"rice", 1}}}); }), "This item was deleted.");
    // A refused batch must leave nothing behind in the queue.
    EXPECT_EQ(queued(), "");
}
