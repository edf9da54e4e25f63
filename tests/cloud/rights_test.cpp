// What staff may not do alone, whoever calls.
#include "cloud/store/approvals.h"
#include "cloud/store/audit.h"
#include "cloud/store/changed_docs.h"
#include "cloud_test.h"
#include "features/billing/bill_models.h"
#include "features/data/records.h"
#include "features/purchases/purchase.h"

// Every request carries the token of somebody with a given role, so these tests show what the
// server allows, whatever a till shows or hides. The sync endpoints answer with a list of rejected
// changes, while the others answer with a status.
TEST_F(CloudTest, OnlyTheOwnerManagesStaffAndOnlyAManagersPinApproves)
{
    // The owner is added first because the declarations run from left to right and the staff are
    // added to the owner's restaurant.
    const QString owner = addOwner("26K3M9XQ7T", "919876543210"), manager = addStaff("26K3M9XQ7T", "manager"), cashier = addStaff("26K3M9XQ7T", "cashier");
    const QString base = "/v1/restaurants/26K3M9XQ7T", ownerToken = signIn(owner).accessToken, managerToken = signIn(manager).accessToken, cashierToken = signIn(cashier).accessToken;
    EXPECT_EQ(get(base + "/staff", managerToken).status, 403);
    EXPECT_EQ(post(base + "/staff/invites", {{"name", "Om"}, {"role", "manager"}}, cashierToken).status, 403);
    // The list of staff leaves the owner out and has two people. The team, which a cashier may
    // read too, counts the owner and has three.
    EXPECT_EQ(get(base + "/staff", ownerToken).at("/staff").as_array().size(), 2u);
    EXPECT_EQ(get(base + "/team", cashierToken).at("/team").as_array().size(), 3u);

    EXPECT_EQ(post(base + "/staff/link", {{"staffId", jsonText(owner)}, {"role", "cashier"}}, ownerToken).status, 404) << "owners don't lock themselves out";
    EXPECT_EQ(get(base + "/staff", ownerToken).status, 200);

    EXPECT_EQ(post(base + "/pin", {{"pin", "1379"}}, managerToken).status, 200);
    EXPECT_EQ(post(base + "/pin", {{"pin", "2580"}}, cashierToken).status, 200);
    EXPECT_EQ(post(base + "/approvals", {{"act", "void"}, {"pin", "2580"}}, cashierToken).status, 403) << "a cashier's own PIN approves nothing";
    // The answer names the person whose PIN it was and not the cashier who sent it, so it can be
    // told who allowed it.
    EXPECT_EQ(post(base + "/approvals", {{"act", "void"}, {"pin", "1379"}}, cashierToken).at("/by/name").as_string(), "manager");
    // After so many wrong PINs even the right one is turned away, so a guess that hits can't be
    // told from one that misses. One millisecond past 15 minutes the same PIN works again.
    for (int i = 0; i < 12; ++i)
        post(base + "/approvals", {{"act", "void"}, {"pin", "4711"}}, cashierToken);
    EXPECT_EQ(post(base + "/approvals", {{"act", "void"}, {"pin", "1379"}}, cashierToken).status, 429) << "nobody tries all PINs";
    now += 15 * 60'000 + 1;
    EXPECT_EQ(post(base + "/approvals", {{"act", "void"}, {"pin", "1379"}}, cashierToken).status, 200);
}

TEST_F(CloudTest, WhoeverWasRemovedComesBackWithNoCode)
{
    const QString base = "/v1/restaurants/26K3M9XQ7T", owner = signIn(addOwner("26K3M9XQ7T", "919876543210")).accessToken, cashier = addStaff("26K3M9XQ7T", "cashier");
    const Answer invite = post(base + "/staff/invites", {{"staffId", jsonText(cashier)}}, owner);
    // A new invite for the same person withdraws the one before it, so only the second code could
    // still be used.
    const Answer second = post(base + "/staff/invites", {{"staffId", jsonText(cashier)}}, owner);
    EXPECT_EQ(post("/v1/auth/staff", {{"code", invite.at("/code")}, {"platform", "windows"}}).code(), "staff-code-expired") << "one code is enough";
    const QString token = signIn(cashier).accessToken;
    EXPECT_EQ(get("/v1/bootstrap", token).status, 200);
    // Removing somebody has to close each way back in: the open invite is revoked, the token they
    // already hold stops working, and both codes stay dead.
    const Answer left = send("DELETE", base + "/staff/" + cashier, {}, owner);
    EXPECT_EQ(left.at("/invites/0/status"), "revoked");
    EXPECT_EQ(get("/v1/bootstrap", token).status, 401);
    EXPECT_EQ(post("/v1/auth/staff", {{"code", second.at("/code")}, {"platform", "windows"}}).code(), "staff-code-expired");
    EXPECT_EQ(post("/v1/auth/staff", {{"code", invite.at("/code")}, {"platform", "windows"}}).code(), "staff-code-expired");
}

TEST_F(CloudTest, EachChangeNeedsItsRight)
{
    addOwner("26K3M9XQ7T", "919876543210");
    // Each call adds a new member of staff with the role and signs them in, so nothing carries
    // over from one check to the next but what was stored. It returns how many of the changes were
    // refused, and each body here holds one.
    const auto rejected = [&](const QString &role, const QString &path, const JsonObject &body) {
        const Answer answer = post("/v1/restaurants/26K3M9XQ7T" + path, body, signIn(addStaff("26K3M9XQ7T", role)).accessToken);
        return answer.json().at("rejected").as_array().size();
    };
    int id = 0;
    const auto board = [&](const char *kind, const char *op, JsonObject more) {
        // Each change gets an id of its own, so none can be taken for a repeat of an earlier one.
        // They all name the document "x".
        more.insert({{"id", "c" + std::to_string(++id)}, {"k", kind}, {"op", op}, {"doc", "x"}, {"at", now}});
        return JsonObject{{"since", 0}, {"changes", {more}}};
    };
    EXPECT_EQ(rejected("kitchen", "/orders/sync", board("floor", "patch", {{"patch", JsonObject()}})), 1u);
    EXPECT_EQ(rejected("manager", "/orders/sync", board("floor", "patch", {{"patch", JsonObject()}})), 0u);
    EXPECT_EQ(rejected("captain", "/orders/sync", board("day", "close", {{"data", JsonObject()}})), 1u);
    EXPECT_EQ(rejected("kitchen", "/orders/sync", board("kds", "put", {{"data", {{"at", 1}, {"ks", JsonObject()}}}})), 0u);
    EXPECT_EQ(rejected("kitchen", "/orders/sync", board("run", "kp", {{"nos", {1}}})), 0u) << "a kitchen prints its own KOTs";
    EXPECT_EQ(rejected("captain", "/orders/sync", board("loy", "put", {{"pts", 0}, {"data", {{"p", 9000}}}})), 1u) << "points aren't a document to save";

    // Wraps one operation in the body of a full sync, with all counters at 0. Each operation names
    // the bill B1, which lets a captain book a sale but must not open anything more, as the del
    // further down shows.
    const auto told = [&](const char *kind, JsonObject operation) {
        operation.insert({{"id", "m" + std::to_string(++id)}, {"at", now}, {"ref", "B1"}});
        return JsonObject{{"menuV", 0}, {"invSeq", 0}, {"accSeq", 0}, {"expSeq", 0}, {"cusSeq", 0}, {"supSeq", 0}, {kind, {operation}}};
    };
    const auto money = [&](const JsonObject &operation) { return told("money", operation); };
    EXPECT_EQ(rejected("captain", "/sync", money({{"op", "txn"}, {"t", "sale"}, {"l", {{"cash", 100}}}})), 0u);
    for (const auto &[type, refusals] : {std::pair("sale", 0u), {"waste", 1u}, {"in", 1u}})
        EXPECT_EQ(rejected("captain", "/sync", told("stock", {{"op", "move"}, {"t", type}, {"lines", JsonArray()}})), refusals) << type;
    EXPECT_EQ(rejected("captain", "/sync", money({{"op", "del"}, {"acc", "upi"}})), 1u) << "naming a bill opens nothing but its own money";

    const auto sent = [&](const QString &role, std::string_view operation) { return rejected(role, "/sync", money(parseJsonObject(operation))) == 0; };
    // The captain may add a customer, and the -70000 in the same operation is let through but
    // moves nothing. The balance at the end shows that.
    EXPECT_TRUE(sent("captain", R"({"op":"cus","cus":"asha","data":{"n":"Asha"},"fxc":["asha",-70000]})"));
    EXPECT_TRUE(sent("cashier", R"({"op":"txn","t":"xfer","cu":"asha","l":[["credit",-100],["cash",100]]})"));
    // The entry above is fine because the cash that comes in matches the credit. Here nothing
    // comes in for it, the signs are turned round, an opening balance is claimed, or the type is
    // unknown, and each would change what is owed or held without money to show for it.
    for (const char *gift : {R"({"op":"cus","cus":"asha","data":{"n":"Asha"},"open":-70000})", R"({"op":"txn","t":"out","cu":"asha","l":[["credit",-100]]})",
                             R"({"op":"txn","t":"xfer","cu":"asha","l":[["credit",100],["cash",-100]]})", R"({"op":"txn","t":"xfer","cu":"asha","l":[["credit",-100]]})",
                             R"({"op":"txn","t":"rfd","cu":"asha","l":[["credit",-100]]})", R"({"op":"txn","t":"?","l":[["cash",-100]]})",
                             R"({"op":"exp","ac":"credit","a":100,"cu":"asha"})"})
        EXPECT_FALSE(sent("cashier", gift)) << gift;
    EXPECT_FALSE(sent("kitchen", R"({"op":"txn","t":"xfer","cu":"asha","l":[["credit",-100],["cash",100]]})"));
    for (const auto &[role, status] : {std::pair("captain", 403), {"cashier", 200}})
        EXPECT_EQ(get("/v1/restaurants/26K3M9XQ7T/money/txns?cu=asha", signIn(addStaff("26K3M9XQ7T", role)).accessToken).status, status) << role;
    // This number still fits into 64 bits, whose largest is about 9.22 times ten to the 18th, so
    // it is read without an error. It has to be refused as an amount, even from a manager, before
    // sums with it could overflow.
    EXPECT_FALSE(sent("manager", R"({"op":"txn","t":"in","cu":"asha","l":[["credit",9000000000000000000]]})"));
    EXPECT_TRUE(sent("manager", R"({"op":"txn","t":"out","cu":"asha","l":[["credit",-100]]})"));
    const auto stored = server.store.transaction([](Tx &tx) { return recordWith<Customer>(tx, "26K3M9XQ7T", "asha"); });
    // Two accepted entries touched the credit: -100 from the cashier and -100 from the manager.
    // The refused ones and the -70000 left no trace.
    EXPECT_EQ(stored->balance, -200) << "balances follow from entries, not from what a till claims";
}

TEST_F(CloudTest, StockAndSuppliersNeedTheirRights)
{
    addOwner("26K3M9XQ7T", "919876543210");
    // These ids are made from the purchase and the part of it that an entry pays or books. With
    // one of them, the right to stock is enough for entries that otherwise need the right to
    // expenses.
    const std::string bill = deliveryEntryId("P1", "bill").toStdString(), paid = deliveryEntryId("P1", "paid").toStdString();
    server.store.transaction([](Tx &tx) {
        putRecord(tx, "26K3M9XQ7T", Supplier{.id = "farm", .name = "Green Farms"});
        // The purchase is stored as received and with an amount of 100, the sum that the entries
        // for it below also use.
        cloud::storeBoardDoc(tx, "26K3M9XQ7T", "po", "P1", Purchase{.key = "P1", .status = PurchaseStatus::Received, .amount = 100, .receivedAt = 1}.toData());
    });
    // An operation is sent with too few rights, where it must be refused, and with enough, where
    // it must pass. An empty id means that the loop makes one up.
    struct Case {
        const char *kind;
        std::string operation, id;
        QStringList enough, tooLittle;
    };
    const std::string pays = R"({"op":"txn","t":"xfer","sp":"farm","l":[["cash",-100],["pay",100]]})";
    // Several rows repeat an operation with one thing changed, so that the right hangs on that
    // alone. Paying the farm takes expenses, but with the id of the delivery stock will do. The
    // same id on a customer's entry or on a deletion helps nothing, since the server looks at what
    // the entry does as well.
    const std::vector<Case> cases{
        {"stock", R"({"op":"move","t":"in","lines":[["RICE",1]]})", "", {"stock"}, {"bill", "expenses"}},
        {"stock", R"({"op":"prod","out":["RICE",1],"use":[]})", "", {"stock"}, {"bill"}},
        {"stock", R"({"op":"item","item":"RICE","data":{"n":"Rice"}})", "", {"stock.admin"}, {"stock"}},
        {"stock", R"({"op":"count","lines":[["RICE",1]]})", "", {"stock.admin"}, {"stock"}},
        {"money", R"({"op":"sup","sup":"new","data":{"n":"New"}})", "", {"stock"}, {"expenses"}},
        {"money", R"({"op":"sup","sup":"old","data":{"n":"Old"},"open":500})", "", {"stock", "accounts"}, {"stock"}},
        {"money", R"({"op":"supd","sup":"new"})", "", {"stock"}, {"expenses"}},
        {"money", pays, "", {"expenses"}, {"stock", "stock.admin"}},
        {"money", pays, paid, {"stock"}, {"bill"}},                                                      // at the door
        {"money", R"({"op":"exp","c":"raw","a":100,"ac":"pay","sp":"farm"})", "", {"expenses"}, {"stock"}},
        {"money", R"({"op":"exp","c":"raw","a":100,"ac":"pay","sp":"farm"})", bill, {"stock"}, {"bill"}},
        {"money", R"({"op":"txn","t":"out","l":[["cash",-100]]})", paid, {"accounts"}, {}},
        {"money", R"({"op":"txn","t":"xfer","cu":"asha","l":[["credit",-100],["pay",100]]})", paid, {"accounts", "expenses"}, {"stock"}},   // the id alone opens nothing
        {"money", R"({"op":"del","acc":"upi"})", bill, {"accounts.admin"}, {"stock"}},
        {"money", R"({"op":"txn","t":"in","sp":"farm","l":[["pay",100]]})", "", {"expenses"}, {"stock"}},                                    // a debit note
        {"money", R"({"op":"txn","t":"out","sp":"farm","l":[["pay",-100]]})", "", {"accounts"}, {"stock", "expenses"}},
        {"money", R"({"op":"txn","t":"xfer","sp":"farm","l":[["pay",-100],["cash",100]]})", "", {"accounts"}, {"stock", "expenses"}},
        {"money", R"({"op":"txn","t":"xfer","l":[["cash",-100],["tds",100]]})", "", {"accounts"}, {"stock", "expenses"}},
    };
    int count = 0;
    // The try with too few rights comes first, so within a case the entry is not in the books yet
    // when its refusal is checked.
    for (const Case &one : cases)
        for (const QStringList &perms : {one.tooLittle, one.enough}) {
            // Just one case has no rights that are too few. It is skipped there and tried only
            // with enough.
            if (perms.isEmpty())
                continue;
            JsonObject operation = parseJsonObject(one.operation);
            // A fixed id is used for both tries of its case, while the others get a new number for
            // each try.
            operation["id"] = one.id.empty() ? "s" + std::to_string(++count) : one.id;
            operation["at"] = now;
            const JsonObject body{{"menuV", 0}, {"invSeq", 0}, {"accSeq", 0}, {"expSeq", 0}, {"cusSeq", 0}, {"supSeq", 0}, {one.kind, JsonArray(1, operation)}};
            const Answer answer = post("/v1/restaurants/26K3M9XQ7T/sync", body, signIn(addStaff("26K3M9XQ7T", "captain", perms)).accessToken);
            // No case has the same rights in both lists, so comparing with enough tells which of
            // the two tries this is.
            EXPECT_EQ(answer.json().at("rejected").as_array().empty(), perms == one.enough) << one.operation << " with " << qPrintable(perms.join(", "));
        }
}

TEST_F(CloudTest, ACancellationNeedsAnApprovalOfItsOwn)
{
    // The comma runs addOwner first and keeps only the id of the manager: the restaurant must be
    // there before anybody can join its staff.
    const QString manager = (addOwner("26K3M9XQ7T", "919876543210"), addStaff("26K3M9XQ7T", "manager"));
    const QString base = "/v1/restaurants/26K3M9XQ7T", cashier = signIn(addStaff("26K3M9XQ7T", "cashier")).accessToken;
    server.store.transaction([&](Tx &tx) { cloud::setPin(tx, manager, "1379"); });
    int id = 0;
    // Sends one change as the cashier and tells whether it was refused. The clock moves on by a
    // minute each time, so each change is dated later than the one before.
    const auto refused = [&](const char *kind, const char *op, const char *doc, JsonObject more) {
        now += 60'000;
        more.insert({{"id", "c" + std::to_string(++id)}, {"k", kind}, {"op", op}, {"doc", doc}, {"at", now}});
        return post(base + "/orders/sync", {{"since", 0}, {"changes", {more}}}, cashier).json().at("rejected").as_array().size() == 1;
    };
    const Bill bill{.id = "B1", .number = "SR-1", .seriesLetter = "A", .seriesNo = 1, .businessDay = 20270115, .createdAt = now / 1000,
              .lines = {{.id = "a", .dishId = "tea", .name = "Tea", .qty = 1, .price = 2000}}};
    EXPECT_FALSE(refused("order", "put", "B1", {{"data", bill.toData()}}));
    JsonObject cancelled = bill.toData();
    // The cancelled state is slipped into an ordinary save. It has to be refused just like the
    // void below, or the approval could be avoided by choosing another operation.
    cancelled["s"] = "v";
    EXPECT_TRUE(refused("order", "put", "B1", {{"data", cancelled}})) << "saved as cancelled";
    EXPECT_TRUE(refused("order", "void", "B1", {}));

    Bill owed = bill, paid = bill;
    owed.payments = {{"credit", 4000}};
    paid.payments = {{"cash", 4000}};
    owed.total = paid.total = 4000;
    owed.customer = paid.customer = BillCustomer{"asha", "Asha"};
    // The till claims 99'999 points earned and as many given back. The server works them out
    // itself: a total of 4000 paise brings 40.
    owed.loyalty = BillPoints{.earned = 99'999, .used = -99'999};
    EXPECT_FALSE(refused("order", "put", "B2", {{"data", owed.toData()}}));
    EXPECT_EQ(parseJsonObject(server.store.transaction([](Tx &tx) { return getDoc(tx, "26K3M9XQ7T", "loy", "asha")->data; })).at("p"), 40) << "whatever a till claims";
    // B2 was saved as owed by the customer, and this puts cash in place of that under the same
    // key. The server compares it with what it has stored, so it counts as an edit though nothing
    // in it says so.
    EXPECT_TRUE(refused("order", "put", "B2", {{"data", paid.toData()}})) << "an edit that doesn't call itself one";

    const JsonObject kot{{"no", 1}, {"dy", 20270115}, {"items", {bill.lines.first().toJson()}}};
    // One approval is fetched and its id is sent with both cancellations. The first one uses it
    // up, so the same table with a new KOT needs another, even though the change looks exactly the
    // same.
    const JsonObject approved{{"apv", post(base + "/approvals", {{"act", "cancel"}, {"pin", "1379"}}, cashier).at("/id")}};
    EXPECT_FALSE(refused("run", "kot", "T1", kot));
    EXPECT_FALSE(refused("run", "cancel", "T1", approved));
    EXPECT_FALSE(refused("run", "kot", "T1", kot));
    EXPECT_TRUE(refused("run", "cancel", "T1", approved)) << "the next guests at the same table";
}

// Whoever takes cash out of the drawer must not be able to write the counts anew, in a manager's name.
TEST_F(CloudTest, WhatWasCountedStaysAsItWas)
{
    const QString manager = (addOwner("26K3M9XQ7T", "919876543210"), addStaff("26K3M9XQ7T", "manager")), cashier = signIn(addStaff("26K3M9XQ7T", "cashier")).accessToken,
                  accountant = addStaff("26K3M9XQ7T", "accountant", QStringList{"day"});
    int id = 0;
    const auto sent = [&](const char *kind, const char *op, std::string_view data) {
        // Each change says it was done by the accountant, who has the right to the day, but it is
        // sent with the cashier's token. The last check shows which of the two the server
        // believes.
        const JsonObject change{{"id", "c" + std::to_string(++id)}, {"k", kind}, {"op", op}, {"doc", "20270115"}, {"at", now}, {"login", jsonText(accountant)}, {"data", parseJsonObject(data)}};
        return post("/v1/restaurants/26K3M9XQ7T/orders/sync", {{"since", 0}, {"changes", {change}}}, cashier).json().at("rejected").as_array().empty();
    };
    const auto stored = [&](const char *kind) { return parseJsonObject(server.store.transaction([&](Tx &tx) { return getDoc(tx, "26K3M9XQ7T", kind, "20270115")->data; })); };
    EXPECT_TRUE(sent("dop", "put", R"({"d":20270115,"at":1,"op":200000})"));
    // An opening count that exists can't be written again: the whole change is refused, and the
    // 200000 stay.
    EXPECT_FALSE(sent("dop", "put", R"({"d":20270115,"at":1,"op":0,"by":["x","Manager"]})"));
    EXPECT_EQ(stored("dop").at("op"), 200000);
    EXPECT_TRUE(sent("sft", "put", R"({"b":["k","Om"],"d":20270115,"at":1,"op":200000,"end":2,"cnt":100,"exp":50000})"));
    // A shift is treated differently. The second save is accepted, but only the name of who comes
    // next is taken from it; the count stays at 100 although 50000 was sent. A refusal would lose
    // the name, which is known only after the count.
    EXPECT_TRUE(sent("sft", "put", R"({"b":["k","Om"],"d":20270115,"at":1,"op":200000,"end":2,"cnt":50000,"exp":50000,"nx":"Neha"})")) << "who comes next is written later";
    EXPECT_EQ(std::pair(stored("sft").at("cnt"), stored("sft").at("nx")), std::pair(Json(100), Json("Neha")));
    EXPECT_TRUE(sent("day", "close", R"({"n":1,"cash":{"cnt":100,"exp":50000}})"));
    // Closing a day and saving it are different operations, and the second must not be a way to
    // replace what the first has fixed.
    EXPECT_FALSE(sent("day", "put", R"({"n":1,"cash":{"cnt":50000,"exp":50000},"by":["x","Manager"]})"));
    // Deleting is refused for all three kinds, or a count could be removed and then entered anew
    // as the first.
    for (const char *kind : {"dop", "sft", "day"})
        EXPECT_FALSE(sent(kind, "del", "{}")) << kind;
    EXPECT_EQ(stored("day").at("by").at(1), "cashier") << "no device closes a day for another, whoever it says has done it";
}

TEST_F(CloudTest, ACancelledOrderNamesWhatNoBillHas)
{
    const QString captain = (addOwner("26K3M9XQ7T", "919876543210"), signIn(addStaff("26K3M9XQ7T", "captain", QStringList{"bill", "bill.cancel"})).accessToken);
    int id = 0;
    // Two teas are ordered, then said to have gone onto a bill, then the rest is cancelled. The
    // bill named in the second step was never saved, and the server accepts the step all the same.
    for (const char *change : {R"({"op":"kot","no":1,"dy":20270115,"items":[["a","tea","Tea",2,1500,0,0,0]]})", R"({"op":"part","bill":["none","INV-9",[["a",2]]]})", R"({"op":"cancel"})"}) {
        JsonObject sent = parseJsonObject(change);
        sent.insert({{"id", "c" + std::to_string(++id)}, {"k", "run"}, {"doc", "T1"}, {"at", now}});
        EXPECT_TRUE(post("/v1/restaurants/26K3M9XQ7T/orders/sync", {{"since", 0}, {"changes", {sent}}}, captain).json().at("rejected").as_array().empty()) << change;
    }
    const JsonObject log = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, "26K3M9XQ7T", 0, 9); });
    // Since no such bill exists, the two teas count as cancelled and the log shows 2 × 1500 =
    // 3000. Had the till's word been taken for it, the cancellation would have looked like one of
    // nothing.
    EXPECT_EQ(log.at("rows").at(0).at("d").at("amt"), 3000);
}
