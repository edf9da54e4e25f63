// What the account tells of the cash of a day is what its till expects in the drawer.
#include "cloud/two_tills.h"
#include "core/network/api_client.h"
#include "features/data/pending_txn.h"
#include "features/day/cash_day.h"
#include "features/money/expense_commands.h"
#include "features/money/party_commands.h"

// Puts the cash of a day together for one till from two sources: the ledger that the account
// gives, and the money changes that still wait in this till's outbox. What is sent moves from the
// second to the first, so the result should stay the same.
struct Cash : TwoTills {
    CashDay dayAt(BillingTill &till)
    {
        const qint64 start = now - 3'600'000, end = now + 3'600'000;
        const CashLedger ledger = waitFor(fetchCash(till.device.get<ApiClient>(), cafeId, start, end));
        QList<MoneyTxn> pending;
        for (const OutboxRow &row : till.device.run([](Tx &tx) { return pendingChangesOf(tx, cafeId, {"money"}); }))
            if (const auto txn = pendingTxn(row.id, parseJsonObject(row.data)))
                pending << *txn;
        return cashDay(ledger, pending, {QDateTime::fromMSecsSinceEpoch(start), QDateTime::fromMSecsSinceEpoch(end)});
    }
};

TEST_F(Cash, OfBothTillsIsTheSameBeforeAndAfterItIsSent)
{
    const auto change = [this](auto... arguments) { return waitFor(counter.data->change(cafeId, arguments...)); };
    const Bill sold = counter.save(paid({tea(20)}));
    counter.save(paid({tea(5)}));
    waitFor(counter.billing->cancel(counter.restaurant, sold, {}, counter.actor, "Wrong"));
    Expense gas{.category = "gas", .amount = 3000, .paidAt = now, .day = 20270115};
    gas.id = change(addExpense, gas);
    change(collectFromCustomer, QString("asha"), QString("cash"), qint64(700), QString());
    change(cancelExpense, gas, std::optional<QString>());
    // The bills are 20 + 5 teas at 1500, or 37500, and the cancelled one gives 30000 back. The
    // gas, added and cancelled again, leaves no row. The total is 8200.
    const CashDay expected{{{CashKind::Bills, 37500}, {CashKind::BillRefunds, -30000}, {CashKind::Collected, 700}}};
    EXPECT_EQ(dayAt(counter), expected);
    do
        ASSERT_TRUE(counter.trySync());
    while (counter.device.run(&pendingChangeCount) > 0);
    EXPECT_EQ(dayAt(counter), expected);
    // The tablet has recorded nothing itself, so its figures rest on the account alone.
    EXPECT_EQ(dayAt(tablet), expected);
    EXPECT_EQ(counter.balance("cash"), expected.total());
}
