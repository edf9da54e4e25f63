/*
 * Reads accounts and ledger entries from stored JSON and checks both the values that come out and
 * the JSON text they are written back as. Accounts go through fromRow and toRow with balance and
 * entry count, or through fromData and toData without them, and the same fields feed the subtitle.
 * Entries are only read here, then asked for amounts, for the other account and whether they can
 * be undone.
 */
#include "features/data/money_models.h"
#include <gtest/gtest.h>

TEST(MoneyAccount, BuiltInOnesIgnoreStoredData)
{
    // For this id the row's kind, name and deleted mark all lose against the built-in ones. Only
    // the balance and the number of entries are taken from it.
    const MoneyAccount cash = MoneyAccount::fromRow("cash", parseJsonObject(R"({"data":{"k":"bank","n":"X"},"bal":500,"n":2,"del":1})"));
    EXPECT_EQ(cash, (MoneyAccount{.id = "cash", .kind = AccountKind::Cash, .name = "Cash", .balance = 500, .entries = 2}));
    EXPECT_EQ(writeJson(cash.toRow()), R"({"data":{},"bal":500,"n":2})");
}

TEST(MoneyAccount, StoresOnlyWhatDiffersFromTheUsual)
{
    // Text is compared with text, so the order of the keys counts as well as their values.
    for (const char *row : {
             R"({"data":{"k":"other","n":"Safe"},"bal":0,"n":0})",
             R"({"data":{"k":"cc","n":"Card","bk":"HDFC","nw":"visa","l4":"1234","lim":500000,"o":-1,"ar":1},"bal":-900,"n":3,"del":1})",
             R"({"data":{"k":"rdr","n":"Ravi","u":"u7"},"bal":100,"n":1})",
         })
        EXPECT_EQ(writeJson(MoneyAccount::fromRow("a1", parseJsonObject(row)).toRow()), row);

    // Without a stored name the id stands in for it.
    EXPECT_EQ(MoneyAccount::fromData("a1", {}), (MoneyAccount{.id = "a1", .name = "a1"}));
    // Typed text is trimmed on writing, and a bank of nothing but spaces is left out.
    const MoneyAccount typed{.id = "a1", .kind = AccountKind::Upi, .name = " Shop ", .handle = " asha@upi ", .bank = "  "};
    EXPECT_EQ(writeJson(typed.toData()), R"({"k":"upi","n":"Shop","h":"asha@upi"})");
    // A name of the wrong type is an error here, not a missing name.
    EXPECT_THROW(MoneyAccount::fromData("a1", {{"n", 5}}), JsonProblem);
}

TEST(MoneyAccount, SaysWhatItIs)
{
    // Unknown providers are left out of the subtitle, and so is the provider of a credit card.
    struct { const char *id, *data, *subtitle; } cases[] = {
        {"tds", "{}", "TDS held back, to deposit with the government"},
        {"pay", "{}", "What you owe suppliers"},
        {"a1", R"({"k":"upi","pv":"gpay","h":"asha@upi"})", "UPI · Google Pay · asha@upi"},
        {"a1", R"({"k":"wallet","pv":"paytm"})", "Wallet · Paytm Wallet"},
        {"a1", R"({"k":"cc","bk":"HDFC","nw":"mc","pv":"paytm","l4":"1234"})", "Credit card · HDFC · Mastercard ••1234"},
        {"a1", R"({"k":"upi","pv":"unknown"})", "UPI"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(MoneyAccount::fromData(c.id, parseJsonObject(c.data)).subtitle(), c.subtitle);
}

TEST(MoneyTxn, ReadsTheLedger)
{
    // The fraction of the time is dropped. Of the lines, ["cash"] has no amount and 5 is no list,
    // so both are skipped, while the surplus "x" does no harm.
    const auto transfer = MoneyTxn::fromJson(parseJsonObject(
        R"({"id":"t1","t":"xfer","at":1700000000000.5,"l":[["cash",-500.0],["cash"],["bank1",500,"x"],5],"by":{"name":"Asha"},"nt":null})"));
    EXPECT_EQ(transfer, (MoneyTxn{.id = "t1", .type = TxnType::Transfer, .at = 1700000000000, .lines = {{"cash", -500}, {"bank1", 500}}, .by = "Asha"}));
    EXPECT_EQ(transfer->amountFor("cash"), -500);
    EXPECT_EQ(transfer->amountFor("credit"), 0);
    EXPECT_EQ(transfer->peerOf("cash"), "bank1");

    // A time as text, an id as number or an unknown type each give no entry at all.
    for (const char *json : {R"({"id":"a","t":"in","at":"1"})", R"({"id":1,"t":"in","at":1})", R"({"id":"a","t":"x","at":1})"})
        EXPECT_EQ(MoneyTxn::fromJson(parseJsonObject(json)), std::nullopt) << json;
}

TEST(MoneyTxn, IsUndoneAtMostOnce)
{
    // A sale and a reversal cannot be undone this way, nor can an entry that already names its
    // reversal in rv.
    for (const auto &[json, can] : {std::pair(R"("t":"in")", true), {R"("t":"in","rv":"t2")", false}, {R"("t":"sale")", false}, {R"("t":"rev")", false}}) {
        MoneyTxn txn = *MoneyTxn::fromJson(parseJsonObject(std::string(R"({"id":"a","at":1,)") + json + '}'));
        EXPECT_EQ(txn.canReverse(), can) << json;
        txn.pending = true;
        EXPECT_FALSE(txn.canReverse());
    }
}
