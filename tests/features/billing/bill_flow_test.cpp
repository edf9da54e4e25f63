#include "features/billing/bill_flow.h"
#include "features/billing/billing_test.h"
#include "features/billing/scripted_host.h"
#include "features/data/live_records.h"
#include "support/device.h"
#include "support/wait.h"

namespace {

struct BillFlows : ::testing::Test {
    Device till{QUrl()};
    ScriptedHost screen;
    Restaurant cafe{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
    const Menu menu = cafeMenu();
    const Dish tea = *menu.dishes.find("tea"), coffee = *menu.dishes.find("coffee");

    void SetUp() override
    {
        const auto fill = [this](Tx &tx) {
            openCafe(tx, {}, "R1");
            JsonObject dishes, stored = Menu::emptyJson();
            for (const Dish &dish : menu.dishes)
                dishes[jsonText(dish.id)] = dish.toJson();
            stored["d"] = dishes;
            putDoc(tx, "R1", "menu", "menu", writeJson(stored));
        };
        till.run(fill);
        const auto stored = menuProvider(till.providers, "R1");
        ASSERT_TRUE(spinUntil([&] { return stored->isReady(); }));
    }
    void TearDown() override
    {
        till.run([](Tx &tx) { EXPECT_EQ(mistakesInBooks(tx, "R1"), ""); });
    }
    std::shared_ptr<BillFlow> open(BillStart start = {}) { return BillFlow::open(till.providers, screen, cafe, std::move(start)); }
    QList<Bill> bills()
    {
        return till.run([](Tx &tx) {
            QList<Bill> bills;
            for (const DocRow &row : docsOfKind(tx, "R1", "order"))
                bills << Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value();
            return bills;
        });
    }
};

}

TEST_F(BillFlows, TeaForCashAndTheNextOneIsServed)
{
    const auto flow = open();
    EXPECT_EQ(flow->title(), "New bill");
    EXPECT_TRUE(waitFor(flow->addDish(tea)));
    EXPECT_TRUE(waitFor(flow->addDish(tea)));
    EXPECT_EQ(flow->totals().total, 3000);
    screen.pays = [](const PaymentRequest &request) { return paymentResultOf("cash", 50'000, {}, request.total); };
    waitFor(flow->save());
    EXPECT_EQ(screen.told(), "Saved INV-001 · Token T001 · Change ₹470");
    EXPECT_EQ(screen.bills, 1);
    EXPECT_TRUE(flow->cart().isEmpty());
    ASSERT_EQ(bills().size(), 1);
    EXPECT_EQ(bills()[0].payments, (Payments{{"cash", 3000}}));
}
