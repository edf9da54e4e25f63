// The devices of one restaurant on a local network that fails in every way, with the internet gone and back. No socket, thread or
// timer: a failing seed fails again, and thousands of steps take seconds.
#include "cloud/routes.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/db/key_values.h"
#include "core/db/restaurants.h"
#include "core/ids.h"
#include "features/account/stored_account.h"
#include "features/billing/billing_test.h"
#include "features/data/data_sync.h"
#include "features/data/peer_data.h"
#include "features/lan/lan_client.h"
#include "features/lan/shared_changes.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "features/orders/lost_bills.h"
#include "features/orders/older_days.h"
#include "features/orders/orders_sync.h"
#include "features/orders/peer_changes.h"
#include "features/orders/server_docs.h"
#include "features/selling/table_bills.h"
#include "features/settings/settings_changes.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_commands.h"
#include <deque>
#include <random>

namespace {

const QString cafeId = QStringLiteral("26K3M9XQ7T");

struct Account {                                 // the cloud's, called without a network
    // The clock keeps a reference, so the account's time moves whenever the test moves now, which
    // must outlive the account.
    explicit Account(const qint64 &now) : clock([&now] { return now; }) {}

    JsonObject answer(const char *method, const QString &path, const JsonObject &body, const QByteArray &token)
    {
        // Only /bootstrap lies outside the restaurant. "/orders?day=5" becomes the path
        // "/v1/restaurants/26K3M9XQ7T/orders" with the query "day=5".
        cloud::Request request{.method = method, .path = (path == u"/bootstrap" ? "/v1" : "/v1/restaurants/" + cafeId) + path.section('?', 0, 0), .query = QUrlQuery(path.section('?', 1)),
                               .body = QByteArray::fromStdString(writeJson(body)), .token = token};
        const cloud::Reply reply = routes.answer(request, store, services);
        // Any other status is noted as a failure, but the test goes on with whatever the body
        // holds.
        EXPECT_EQ(reply.status, 200) << reply.body.toStdString();
        return parseJsonObject({reply.body.data(), size_t(reply.body.size())});
    }

    // Declared before the store and the services, which are built from it.
    const Clock clock;
    cloud::Store store{":memory:", clock};
    cloud::Services services{clock, [](const QString &) {}};
    cloud::Routes routes;
};

// What is sent waits until the test delivers it, or is lost with the connection.
struct Connection {
    struct End : LanLine {
        void write(const QByteArray &line) override { sent.push_back(parseJsonObject({line.data(), size_t(line.size())})); }
        // Only leaves a mark. deliver() hangs up later, so a line doesn't vanish while one of its
        // messages is being handled.
        void end() override { isOver = true; }
        std::deque<JsonObject> sent;
        bool isOver = false;
    };
    // Each side writes into its own end: what waits in atClient.sent is meant for the host, and
    // what waits in atHost.sent for the client.
    End atHost, atClient;
};

// One device with its own database and clock, a client for the local network and, while it is the
// host, the host as well. Tables, sales and changes go into tx; sync() exchanges them with the
// account, and offer() and take() with the other tills.
struct Till {
    // The first of the two times is wrong by wrongBy, the second is right.
    Till(Account &account, const QString &person, const qint64 &now, qint64 wrongBy)
        : account(account), clock([&now, wrongBy] { return now + wrongBy; }, [&now] { return now; }), actor{person, person} {}

    Desk desk() const { return {restaurant, actor, clock}; }

    // The first call starts a session and later ones refresh it. The new tokens replace the old,
    // as the next refresh needs the latest refresh token.
    void renewToken()
    {
        tokens = account.store.transaction([&](Tx &cloud) {      // of one session, by which the account knows who has told it everything
            const cloud::Sessions &sessions = account.services.sessions;
            return tokens ? sessions.refresh(cloud, tokens->refreshToken) : sessions.start(cloud, actor.id);
        });
        token = tokens.value().accessToken.toLatin1();
    }
    // As the repositories do it, with the same functions.
    void sync()
    {
        // The order matters: the days of lost bills are loaded before those bills are queued
        // again, orders go before the other data, and the history is read after both. What is new
        // is offered to the local network last.
        renewToken();
        const std::vector<DocRow> lost = lostBills(tx, cafeId);
        // A set, so that a day with several lost bills is loaded once.
        std::set<qint64> days;
        for (const DocRow &bill : lost)
            days.insert(bill.day);
        for (const qint64 day : days)
            loadDay(day);
        requeueBills(tx, cafeId, lost);
        for (bool isComplete = false; !isComplete;) {
            // Only a till that is the host at this moment asks with its peers.
            const OrdersExchange exchange = nextOrdersExchange(tx, cafeId, {.withPeers = host != nullptr});
            const OrdersOutcome outcome = storeOrdersReply(tx, cafeId, exchange, account.answer("POST", "/orders/sync", exchange.request, token));
            for (const qint64 day : outcome.daysToLoad)
                loadDay(day);
            // Refusals are kept for the test, which can expect the tables to match the guests' own
            // only if there were none.
            for (const OrdersRefusal &refusal : outcome.refusals)
                refused << refusal.message;
            refused += outcome.billedTwice;
            isComplete = outcome.isComplete;
        }
        // The first round holds back what has been replaced. If that doesn't complete the
        // exchange, the following rounds send everything.
        Sending sending = Sending::AllButReplaced;
        for (bool isComplete = false; !isComplete; sending = Sending::All) {
            const DataExchange exchange = nextExchange(tx, dataOverlay, cafeId, sending);
            isComplete = storeReply(tx, dataOverlay, cafeId, exchange, account.answer("POST", "/sync", exchange.request, token)).isComplete;
        }
        // Read page by page until there is none left. A doubt from any page sets isUnsure, which
        // stays set from then on.
        while (const auto page = historyToRead(tx, cafeId))
            isUnsure |= forgetInHistory(tx, dataOverlay, cafeId, account.answer("GET", *page, {}, token));
        syncSettings();
        offer();
    }
    void syncSettings()
    {
        // What is confirmed is noted before each request and handed on or dropped only after the
        // reply. So nothing is dropped that the fetched settings might not contain yet.
        QStringList confirmed = settingsOverlay.okIds(tx, cafeId);
        JsonArray changes;
        for (const OutboxRow &row : pendingChanges(tx, cafeId)) {
            changes.push_back(parseJsonObject(row.data));
            // The queued text has no id of its own here, so that of its row is added before it is
            // sent.
            changes.back().get_object()["id"] = jsonText(row.id);
        }
        if (!changes.empty())
            storeSettingsReply(tx, settingsOverlay, cafeId, confirmed, account.answer("POST", "/settings", {{"changes", std::move(changes)}}, token));
        confirmed = settingsOverlay.okIds(tx, cafeId);
        const JsonObject reply = account.answer("GET", "/bootstrap", {}, token);
        settingsOverlay.drop(tx, cafeId, confirmed);
        settingsOverlay.fetched(tx, cafeId, wholeAt(reply, "now"));
        storeAccount(tx, settingsOverlay, ::Account::fromJson(reply), false);
    }
    void hearFromServer()                        // what it tells who has a line to it, unasked
    {
        renewToken();
        // The request names only how far this till has come and sends no changes. Its reply is
        // dressed up as a pushed message that follows on that number. If it can't be stored, or
        // items from the local network remain laid over the orders, a full sync() has to settle
        // it.
        const qint64 seq = ordersSeq(tx, cafeId);
        JsonObject news = account.answer("POST", "/orders/sync", {{"since", seq}}, token);
        if (!storePush(tx, cafeId, {{"t", "docs"}, {"docs", news.at("docs")}, {"from", seq}, {"seq", news.at("seq")}}) || ordersOverlay().count(tx, cafeId) > 0)
            sync();
    }
    void offer()                                 // what is new, to whoever listens
    {
        // Asks again until nothing is left, as one call may not give everything. What has been
        // offered is remembered in offered.
        for (std::vector<LanItem> items; !(items = nextToOffer(tx, cafeId, offered)).empty();)
            client->push(items);
    }
    // For a host that has just welcomed this till: first what it heard from others, then all of
    // its own from the beginning, because this host may have heard none of it.
    void offerAll()
    {
        client->push(heardFromOthers(tx, cafeId));
        offered = {};
        offer();
    }
    void take(const std::vector<LanItem> &items)
    {
        tx.attempt([&] { keepNotices(tx, cafeId, items); });
        tx.attempt([&] { takeOrderItems(tx, cafeId, items); });
        tx.attempt([&] { mergeSettingsItems(tx, settingsOverlay, cafeId, items); });
        tx.attempt([&] { isUnsure |= takeDataItems(tx, dataOverlay, cafeId, items); });
    }
    std::string settings() { return restaurantRow(tx, cafeId)->settings; }
    // The day is marked as whole only after its documents are stored.
    void loadDay(qint64 day)
    {
        const JsonObject reply = account.answer("GET", "/orders?day=" + QString::number(day), {}, token);
        storeServerDocs(tx, cafeId, memberOf(reply, "docs"));
        dayIsWhole(tx, cafeId, int(day));
    }

    Account &account;
    Clock clock;
    OpenTx open{clock};
    // Refers to open in the same object, so a Till must stay where it is; Evening holds its tills
    // by pointer.
    Tx &tx = open;
    Actor actor;
    std::optional<AuthTokens> tokens;
    QByteArray token;
    Restaurant restaurant{.id = cafeId, .name = "Cafe", .country = "IN", .role = "owner", .settings = {{"ly", {{"on", 1}}}}};
    LanOverlay dataOverlay{"data"}, settingsOverlay{"set"};
    QStringList refused;

    std::unique_ptr<LanHost> host;
    std::unique_ptr<LanClient> client;
    std::unique_ptr<Connection> line;            // to the host
    // Kept apart from Evening::host, which may point to another till by the time this line is used
    // or hung up.
    Till *at = nullptr;                          // whose that is
    Offered offered;
    bool hasWifi = true;
    bool isUnsure = false;                       // and has to ask the server soon
};

// Gives the first line that differs from both texts, or nothing if they are equal. For "a\nbc\n"
// and "a\nbd\n" the difference is at place 3, the line starts at 2, and the result is "bc" above
// "bd".
std::string firstDifference(const std::string &here, const std::string &there)
{
    const auto [ours, theirs] = std::ranges::mismatch(here, there);
    const auto lineAt = [](const std::string &text, size_t place) {
        // In the first line rfind() finds nothing, and npos + 1 wraps round to 0. Place 0 is
        // handled apart, since place - 1 would wrap and search the whole text.
        const size_t start = place == 0 ? 0 : text.rfind('\n', place - 1) + 1;
        return text.substr(start, text.find('\n', start) - start);
    };
    return here == there ? "" : lineAt(here, size_t(ours - here.begin())) + "\n" + lineAt(there, size_t(theirs - there.begin()));
}

// In Asha's balance, beside those of her bills.
qint64 pointsTooMany(Tx &tx)
{
    // Should come to 0: a balance of 12 is right if the settled bills earned 15 and used 3. A
    // customer without a record counts as 0 points.
    const auto loyalty = getDoc(tx, cafeId, "loy", "asha");
    qint64 points = loyalty ? wholeAt(parseJsonObject(loyalty->data), "p").value_or(0) : 0;
    for (const Bill &bill : storedBills(tx, cafeId))
        if (bill.isSettled() && bill.loyalty)
            points -= bill.loyalty->earned - bill.loyalty->used;
    return points;
}

// Some tills, their account and the local network between them, all moved by hand in one thread.
// Beside the tills it keeps the truth to compare them with: what the guests ordered, the milk, and
// what was booked beside bills. Only work() adds to these, so whatever a test books directly isn't
// in them.
struct Evening {
    Evening(unsigned seed, int tills) : random(seed), sales(seed)
    {
        const QString owner = account.store.transaction([&](Tx &tx) {
            const QString person = cloud::addPerson(tx, {.id = {}, .fullName = "Asha", .phone = "919000000001"});
            cloud::addRestaurant(tx, person, {.id = cafeId, .name = "Cafe", .country = "IN"});
            return person;
        });
        for (int i = 0; i < tills; ++i) {
            // The first clock is right, the second 7,200,000 ms ahead, the third 1,400 ms behind
            // and the fourth 2,100 ms.
            all.push_back(std::make_unique<Till>(account, owner, now, i == 1 ? 7'200'000 : i * -700));   // one clock is two hours fast
            Till &till = *all.back();
            setValue(till.tx, "lan.key." + cafeId, "secret");
            // The callbacks hold this and the till by reference, so neither may move. The client
            // has to exist before the first sync(), which ends by offering to it.
            till.client = std::make_unique<LanClient>(LanKey{cafeId, "secret"}, installId(till.tx), "Asha", till.clock, LanClient::Owner{
                .call = [this, &till] { call(till); },
                .welcomed = [&till] { till.offerAll(); },
                .received = [&till](const std::vector<LanItem> &items) { till.take(items); }});
            till.sync();
        }
        // sell() and the checks use these ids, and the amount of milk has to be the one the member
        // milk starts with.
        saveItem(all[0]->tx, cafeId, {.id = "milk", .name = "Milk", .unit = "l"}, 100000);
        saveCustomer(all[0]->tx, cafeId, {.id = "asha", .name = "Asha"});
        saveAccount(all[0]->tx, cafeId, {.id = "ravi", .kind = AccountKind::Rider, .name = "Cash with Ravi"});
        becomeHost(*all[0]);
        syncAll();
    }

    // upTo() draws for the network and the tables, maybe() for sell() and for whether it is
    // called. With two generators, a change to the draws of sell() doesn't shift the others by
    // itself.
    size_t upTo(size_t most) { return random() % most; }
    size_t maybe(size_t most) { return sales() % most; }
    Till &any() { return *all[upTo(all.size())]; }

    // Lines to an earlier host aren't cut here, so that one must be dead already or hostDies()
    // must come first.
    void becomeHost(Till &till) { till.host = std::make_unique<LanHost>(LanKey{cafeId, "secret"}, installId(till.tx), till.clock); host = &till; }
    void call(Till &till)
    {
        // The pointer still names the last host after it has died, so its host object is asked for
        // too. A till that is itself the host reaches it without wifi.
        if (!host || !host->host || (&till != host && !(till.hasWifi && host->hasWifi)))
            return till.client->lost();
        // The line and whose it is are set before either side hears of the connection, as both may
        // write at once.
        till.line = std::make_unique<Connection>();
        till.at = host;
        till.client->connected(till.line->atClient);
        host->host->connected(till.line->atHost);
    }
    void hangUp(Till &till)
    {
        if (!till.line)
            return;
        // The host is told while its end still exists, unless it has died; only then is the
        // connection destroyed, with any messages still waiting in it.
        if (till.at->host)
            till.at->host->lost(till.line->atHost);
        till.line = nullptr;
        till.client->lost();
    }
    void hostDies()
    {
        // All lines go first, so none is left leading to a host that no longer exists.
        for (const auto &till : all)
            hangUp(*till);
        host->host = nullptr;
    }
    bool deliver(Till &till)                     // one message each way
    {
        if (!till.line)
            return false;
        // The message is taken out of the queue before it is handled, because handling it may put
        // new ones in.
        const auto next = [](Connection::End &from) {
            const JsonObject message = std::move(from.sent.front());
            from.sent.pop_front();
            return message;
        };
        bool any = false;
        if (!till.line->atClient.sent.empty() && (any = true))
            till.at->host->heard(till.line->atHost, next(till.line->atClient));
        if (!till.line->atHost.sent.empty() && (any = true))
            till.client->heard(next(till.line->atHost));
        // Hung up only when nothing was waiting on either side, so what was sent before the end
        // still arrives.
        if (!any && (till.line->atHost.isOver || till.line->atClient.isOver))
            hangUp(till);
        return any;
    }
    void deliverAll()
    {
        // Goes round until a whole round has moved nothing, since each message may bring forth
        // others.
        for (bool any = true; any;) {
            any = false;
            for (const auto &till : all)
                any |= deliver(*till);
        }
    }
    void pass(qint64 milliseconds)
    {
        now += milliseconds;
        for (const auto &till : all) {
            if (till->host)
                till->host->tick();
            till->client->tick();
        }
    }
    // Sold and paid in any way. Later it is corrected or cancelled, and the money goes back in any way. Asha has a wallet, and Ravi brings what
    // he has collected.
    void sell(Till &till)
    {
        const QString account = std::array{"cash", "upi", "ravi", "credit"}[maybe(4)];
        // Credit needs somebody who owes it, so Asha is always named then; with other accounts she
        // is named half the time.
        const std::optional<BillCustomer> customer = account == u"credit" || maybe(2) ? std::optional(BillCustomer{"asha", "Asha"}) : std::nullopt;
        const QList<BillLine> lines{tea(1 + double(maybe(6)), ShortIds::create())};
        // Chosen from at most the first eight settled bills without a table, on the day this
        // till's own clock shows. If there are none, the cases that need a bill do nothing.
        QList<Bill> bills = billsOfDay(till.tx, cafeId, till.desk().today);
        bills.removeIf([](const Bill &bill) { return !bill.isSettled() || bill.tableId; });
        const auto bill = bills.isEmpty() ? std::nullopt : std::optional(bills[qsizetype(maybe(size_t(std::min<qsizetype>(bills.size(), 8))))]);
        switch (maybe(8)) {
        case 0: transfer(till.tx, cafeId, "ravi", "cash", 100 * qint64(1 + maybe(50)), "Cash from Ravi"); break;
        case 1: collectFromCustomer(till.tx, cafeId, "asha", "cash", 100 * qint64(1 + maybe(90)), {}); break;
        case 2: if (bill) cancelBill(till.tx, till.desk(), *bill, {}, "mistake"); break;
        case 3:
        case 4:
        case 5:
            // A bill without a customer can't be changed to credit.
            if (bill && (account != u"credit" || bill->customer))
                editBill(till.tx, till.desk(), menu, *bill, paidAgain(till.tx, cafeId, *bill, {.lines = lines, .customer = bill->customer}, account));
            break;
        default:
            // A tip of 0, 100 or 200 goes to the same account as the payment and isn't part of its
            // amount. There is none on credit.
            const qint64 tip = account == u"credit" ? 0 : 100 * qint64(maybe(3));
            saveBill(till.tx, till.desk(), menu, {.lines = lines, .customer = customer, .payments = {{account, computeTotals(lines, {}).total}}, .tip = billTip(tip, {}, account)});
        }
    }
    void work(Till &till)
    {
        if (maybe(3) == 0) {
            till.tx.attempt([&] { sell(till); });
            // Noted right after the sale, on the till that made it, for the later checks of every
            // till's books.
            beside.merge(entriesBesideBills(till.tx, cafeId));
            till.offer();
        }
        const QString table = QStringLiteral("T%1").arg(upTo(12));
        const QList<BillLine> lines{tea(1 + double(upTo(3)), ShortIds::create()), coffee(1, ShortIds::create())};
        till.tx.attempt([&] {
            if (upTo(20) == 0) {
                stockIn(till.tx, cafeId, {.itemId = "milk", .qty = 10}, {});
                // Counted only after stockIn() has returned, so an exception leaves the expected
                // milk as it was.
                milk += 10;
                return;
            }
            if (upTo(20) == 0) {
                // The number rises with each wish, so no two changes write the same value.
                storeSettingsChange(till.tx, cafeId, {{upTo(2) ? "rp.ph" : "rp.em", ++wishes}});
                return;
            }
            if (upTo(3) == 0) {
                saveBill(till.tx, till.desk(), menu, {.lines = lines, .payments = {{"cash", computeTotals(lines, {}).total}}});
                return;
            }
            const auto state = runningTables(till.tx, cafeId).value(table);
            const auto *running = std::get_if<RunningTable>(&state);
            // The reference stays good when guests[other] adds a table, as a std::map doesn't move
            // its entries.
            std::set<QString> &ordered = guests[table];
            const QString other = QStringLiteral("T%1").arg(upTo(12));
            // Guests move only if the other table is really empty and this till shows exactly what
            // they ordered. The truth is swapped after moveGuests(), so a refusal leaves it alone.
            if (running && upTo(4) == 0 && guests[other].empty() && linesOf(running->order) == ordered) {
                try {
                    moveGuests(till.tx, cafeId, {table, running->order.no, running->order.by.id}, other, till.actor);
                    std::swap(guests[other], ordered);
                } catch (const ValidationException &) {   // this till doesn't know yet that the other table is free
                }
            } else if (running && upTo(2) == 0 && !ordered.empty() && linesOf(running->order) == ordered) {   // else the guests say that something is wrong
                // Everything unbilled is paid in cash at once, after which the table counts as
                // free.
                const QList<BillLine> all = linesToBill(running->order, {});
                billTable(till.tx, till.desk(), menu, {table, table, running->order}, {.lines = all, .payments = {{"cash", computeTotals(all, {}).total}}}, false);
                ordered.clear();
            } else if ((running ? linesOf(running->order) : std::set<QString>()) == ordered) {   // a waiter sees who sits there
                const QString change = sendKot(till.tx, till.desk(), table, lines).changeId;
                // The ids are taken from the change just queued, where the first element of each
                // item is its id. The change must still be in the queue, or the search gives
                // nothing to read.
                const std::vector<OutboxRow> queued = pendingChangesOf(till.tx, cafeId, {"order"});
                const JsonObject kot = parseJsonObject(std::ranges::find(queued, change, &OutboxRow::id)->data);
                for (const Json &line : elementsOf(memberOf(kot, "items")))
                    ordered.insert(textOf(elementsOf(&line)[0]).value());
            }
        });
        till.offer();
    }
    static std::set<QString> linesOf(const RunOrder &order)
    {
        std::set<QString> ids;
        for (const BillLine &line : order.unbilledLines())
            ids.insert(line.id);
        return ids;
    }
    std::string tablesAsTheyAre() const { return listed(guests); }
    // Tables without lines are left out, because merely looking one up in guests leaves an empty
    // entry. Both sides are sorted by the same containers, so equal tables give equal text.
    static std::string listed(const std::map<QString, std::set<QString>> &tables)
    {
        QString all;
        for (const auto &[table, lines] : tables)
            if (!lines.empty())
                all += table + ": " + QStringList(lines.begin(), lines.end()).join(' ') + '\n';
        return all.toStdString();
    }
    static std::string tablesOf(Till &till)
    {
        std::map<QString, std::set<QString>> tables;
        for (const auto &[table, state] : runningTables(till.tx, cafeId).asKeyValueRange())
            if (const auto *running = std::get_if<RunningTable>(&state))
                tables[table] = linesOf(running->order);
        return listed(tables);
    }
    void syncAll()
    {
        for (int round = 0; round < 3; ++round)
            for (const auto &till : all) {
                till->sync();
                till->hasWifi = true;
                pass(31'000);                    // by then everybody has called the host again
                deliverAll();
                // A till with changes left starts the count again: round becomes 0, the loop makes
                // it 1, and two more rounds follow. more counts over all calls and ends this after
                // 499, so changes that never get through can't keep the test running for ever.
                if (pendingChangeCount(till->tx) > 0 && ++more < 500)
                    round = 0;
            }
        for (const auto &till : all)             // hears that the server has what came last over the local network
            till->sync();
    }
    std::mt19937 random, sales;
    std::map<QString, std::set<QString>> guests;  // by table, what they have ordered and not paid for
    double milk = 100000;
    Entries beside;                              // what was booked beside the money of bills, on any till
    int wishes = 0;                              // for the settings
    // Declared before account and all, whose clocks refer to it. The tills come after the account
    // as well, so they are destroyed before it.
    qint64 now = 1'800'000'000'000;
    Account account{now};
    std::vector<std::unique_ptr<Till>> all;
    Till *host = nullptr;
    const Menu menu = cafeMenu();
    int more = 0;                                // exchanges that were needed in the end
};

}

TEST(Devices, ShowTheSameWhileTheInternetIsGone)
{
    Evening evening(1, 3);
    evening.pass(1000);
    evening.deliverAll();
    // Nobody syncs in this loop, so whatever the tills agree on came over the local network. They
    // are compared after every step, and the first difference ends the test.
    for (int i = 0; i < 300; ++i) {
        evening.work(evening.any());
        evening.pass(5000);
        evening.deliverAll();
        for (const auto &till : evening.all) {
            ASSERT_EQ(Evening::tablesOf(*till), evening.tablesAsTheyAre()) << "after " << i << " steps";
            ASSERT_EQ(mistakesInBooks(till->tx, cafeId, {{"milk", evening.milk}}, evening.beside), "") << "after " << i << " steps";
            ASSERT_EQ(till->settings(), evening.all[0]->settings()) << "after " << i << " steps";
        }
    }
}

// Whoever has just fetched everything from the server, whoever hasn't for a while, and whoever was told by it what has changed, when the
// line goes down.
TEST(Devices, CountNothingTwiceWhenOneJoinsLate)
{
    for (unsigned seed = 1; seed <= 12; ++seed) {
        SCOPED_TRACE(seed);
        Evening evening(seed, 4);
        Till &counter = *evening.all[0], &early = *evening.all[1], &late = *evening.all[2], &told = *evening.all[3];
        // Only the counter works from here on, and the other three hear nothing of it over the
        // local network.
        for (Till *till : {&early, &late, &told}) {
            till->hasWifi = false;
            evening.hangUp(*till);
        }
        evening.pass(1000);
        evening.deliverAll();
        for (int i = 0; i < 40; ++i) {
            // The first 20 of 40 steps reach the early till through the server. The rest it can
            // only get from the counter later.
            if (i == 20) {
                counter.sync();
                evening.pass(5);
                early.sync();
            }
            evening.work(counter);
            evening.pass(5000);
            evening.deliverAll();
        }
        counter.sync();
        evening.pass(5);
        late.sync();
        // This one isn't given a sync() of its own, but the server's message about what it has
        // missed.
        told.hearFromServer();
        evening.work(counter);                   // the last that happens before the others come, and not on the server
        for (Till *till : {&early, &late, &told})
            till->hasWifi = true;
        // After 31 seconds the three have called the host again. What they hear from the counter
        // overlaps with what the server gave them, by a different amount for each.
        evening.pass(31'000);
        evening.deliverAll();
        for (const auto &till : evening.all) {
            EXPECT_EQ(mistakesInBooks(till->tx, cafeId, {{"milk", evening.milk}}, evening.beside), "") << till.get();
            EXPECT_EQ(Evening::tablesOf(*till), evening.tablesAsTheyAre()) << (till.get() == &told ? "told" : "other");
            EXPECT_EQ(till->settings(), counter.settings());
        }
    }
}

// A device stays in the local network when its person changes: it hears the others before the account's data have come.
TEST(Devices, CountNothingTwiceWhenSomebodyElseSignsIn)
{
    for (unsigned seed = 1; seed <= 8; ++seed) {
        SCOPED_TRACE(seed);
        Evening evening(seed, 3);
        Till &counter = *evening.all[0], &tablet = *evening.all[1];
        evening.pass(1000);
        for (int i = 0; i < 40; ++i) {
            if (i == 20) {
                // With an odd seed the server has the first 20 steps, with an even one it has none
                // of them, and the tablet depends on the counter for all.
                if (seed % 2)
                    counter.sync();
                tablet.hasWifi = false;
                evening.hangUp(tablet);
                wipeAccountData(tablet.tx);
                // What had been offered belonged to the data just wiped, so the new person's
                // offers start from the beginning.
                tablet.offered = {};
            }
            evening.work(counter);
            evening.pass(5000);
            evening.deliverAll();
        }
        // Only the account and its settings are stored, no orders or books, so the tablet hears
        // the others before it has these.
        storeAccount(tablet.tx, tablet.settingsOverlay, ::Account::fromJson(evening.account.answer("GET", "/bootstrap", {}, tablet.token)), false);
        tablet.hasWifi = true;
        evening.pass(31'000);
        evening.deliverAll();
        // Without a connection the tablet would get everything by its sync(), and the test would
        // show nothing.
        EXPECT_EQ(tablet.client->link(), LanLink::Connected);
        tablet.sync();
        evening.deliverAll();
        for (const auto &till : evening.all) {
            EXPECT_EQ(mistakesInBooks(till->tx, cafeId, {{"milk", evening.milk}}, evening.beside), "") << till.get();
            EXPECT_EQ(Evening::tablesOf(*till), evening.tablesAsTheyAre()) << till.get();
            EXPECT_EQ(till->settings(), counter.settings());
        }
    }
}

TEST(Devices, CountNothingTwiceWhenAnAnswerOfTheServerIsLost)
{
    Evening evening(3, 3);
    Till &counter = *evening.all[0];
    evening.pass(1000);
    evening.deliverAll();
    for (int i = 0; i < 20; ++i) {
        evening.work(counter);
        evening.pass(5000);
        evening.deliverAll();
    }
    // The account books the request, but the reply is thrown away, so the counter still thinks it
    // has to send all of it.
    evening.account.answer("POST", "/sync", nextExchange(counter.tx, counter.dataOverlay, cafeId, Sending::All).request, counter.token);
    evening.all[1]->sync();                      // gets what the server has taken, and doesn't know it
    evening.pass(5000);
    // The counter sends the same changes a second time, and they must not be booked again.
    counter.sync();
    evening.deliverAll();
    for (const auto &till : evening.all) {
        // A till in doubt may be wrong until it has asked the server once more, so it does so
        // before its books are checked.
        if (till->isUnsure)
            till->sync();
        EXPECT_EQ(mistakesInBooks(till->tx, cafeId, {{"milk", evening.milk}}, evening.beside), "") << till.get();
    }
}

// Another till has become the host, and the one that sold is no longer among the others.
TEST(Devices, CountNothingTwiceWhenTheSellerHasLeft)
{
    Evening evening(4, 3);
    Till &seller = *evening.all[2];
    evening.pass(1000);
    evening.deliverAll();
    for (int i = 0; i < 5; ++i)
        saveBill(seller.tx, seller.desk(), evening.menu, {.lines = {coffee()}, .payments = {{"cash", computeTotals({coffee()}, {}).total}}});
    seller.offer();
    evening.deliverAll();
    seller.hasWifi = false;
    evening.hangUp(seller);
    // Ten minutes later the seller brings its five bills to the server. The others still have them
    // from the local network and now get them from there too, with no seller to ask.
    evening.pass(600'000);
    seller.sync();
    for (const auto &till : evening.all) {
        till->sync();
        EXPECT_EQ(mistakesInBooks(till->tx, cafeId, {{"milk", evening.milk}}, evening.beside), "") << till.get();
    }
}

// The same with what has no bill by which the others could tell.
TEST(Devices, CountNothingTwiceWhenWhoeverBookedItHasLeft)
{
    Evening evening(5, 3);
    Till &office = *evening.all[2];
    saveCustomer(office.tx, cafeId, {.id = "asha", .name = "Asha"}, 50000);
    saveSupplier(office.tx, cafeId, {.id = "farm", .name = "Green Farm"}, 80000);
    // The new balances have to be the same everywhere before anything is booked on them.
    evening.syncAll();
    evening.pass(1000);
    evening.deliverAll();
    collectFromCustomer(office.tx, cafeId, "asha", "cash", 20000, {});
    paySupplier(office.tx, cafeId, "farm", "cash", 30000, {}, {});
    recordMoney(office.tx, cafeId, "cash", 10000, "Change");
    // The day is written out to fit evening.now; if the evening started at another time, it would
    // have to change with it.
    addExpense(office.tx, cafeId, {.id = "gas", .category = "raw", .amount = 40000, .accountId = "cash", .paidAt = evening.now, .day = 20270115});
    stockIn(office.tx, cafeId, {.itemId = "milk", .qty = 10}, {});
    office.offer();
    evening.deliverAll();
    office.hasWifi = false;
    evening.hangUp(office);
    evening.pass(600'000);
    office.sync();
    // The same function describes the server's data and a till's, so the two texts can be compared
    // line by line.
    const std::string truth = evening.account.store.transaction(&everythingIn);
    for (const auto &till : evening.all) {
        till->sync();
        till->sync();                            // brings what was in doubt
        EXPECT_EQ(firstDifference(everythingIn(till->tx), truth), "") << till.get();
    }
}

// There was as much rice as the books said. So the account's rice can't tell whether it has the count, and more milk was taken since.
TEST(Devices, LayACountOfSeveralItemsOverTheAccountsOnce)
{
    Evening evening(6, 3);
    Till &counter = *evening.all[0], &office = *evening.all[1], &seller = *evening.all[2];
    saveItem(counter.tx, cafeId, {.id = "rice", .name = "Rice", .unit = "kg"}, 50);
    evening.syncAll();
    seller.hasWifi = false;
    evening.hangUp(seller);
    evening.pass(1000);
    evening.deliverAll();
    // The milk goes from 100000 to 90000, while the rice is counted as the 50 it already was and
    // so changes nothing.
    count(counter.tx, cafeId, {{"milk", 90000}, {"rice", 50}}, {});
    counter.offer();
    evening.deliverAll();
    counter.sync();
    evening.pass(1000);
    saveBill(seller.tx, seller.desk(), evening.menu, {.lines = {coffee()}, .payments = {{"cash", computeTotals({coffee()}, {}).total}}});
    seller.sync();
    // The office has the count from the counter and now gets the account's milk, from which the
    // seller's coffee has been taken since.
    office.sync();
    evening.deliverAll();                        // only now it hears that the account has the count
    office.sync();
    // The 90000 counted less 0.15 for one coffee. The margin allows for the rounding of fractions.
    EXPECT_NEAR(recordWith<InventoryItem>(office.tx, cafeId, "milk")->qty, 89999.85, 0.0005);
}

TEST(Devices, AgreeOnceTheInternetIsBackWhateverHappened)
{
    for (int seed = 1; seed <= std::max(5, qEnvironmentVariableIntValue("EVENINGS")); ++seed) {
        Evening evening(unsigned(seed), 4);
        bool isAway = false;
        for (int step = 0; step < 1000; ++step) {
            Till &till = evening.any();
            // Eight draws in a hundred disturb the network or sync. Of the others a third let a
            // till work, and the rest deliver up to 19 messages, each on a line drawn anew, so
            // tills hear things at very different times.
            switch (evening.upTo(100)) {
            case 0: till.hasWifi = !till.hasWifi; if (!till.hasWifi) evening.hangUp(till); break;
            case 1: evening.hangUp(till); break;
            case 2: evening.hostDies(); break;
            case 3:
            case 4: if (evening.host->host) evening.hostDies(); evening.becomeHost(till); break;
            case 5: till.sync(); break;
            case 7: till.hearFromServer(); break;
            case 6:                              // one is taken home, and comes back after two days
                // Happens at most once in an evening, as exchange() sets isAway the first time and
                // isn't reached before step 501. The two days pass for everybody, and the till
                // stays without wifi until that is switched on again.
                if (step > 500 && std::exchange(isAway, true) == false) {
                    till.hasWifi = false;
                    evening.hangUp(till);
                    evening.pass(48 * 3'600'000);
                }
                break;
            default:
                if (evening.upTo(3) == 0)
                    evening.work(till);
                else
                    for (size_t i = evening.upTo(20); i > 0; --i)
                        evening.deliver(evening.any());
            }
            evening.pass(1 + qint64(evening.upTo(20'000)));
        }
        // The last host may have died in the final steps, and the exchanges that follow need one.
        if (!evening.host->host)
            evening.becomeHost(*evening.host);
        evening.syncAll();
        const std::string truth = evening.account.store.transaction(&everythingIn);
        for (const auto &till : evening.all)
            EXPECT_EQ(firstDifference(everythingIn(till->tx), truth), "") << "seed " << seed;
        // Checked against the server's own entries, without those collected in beside. Agreement
        // alone isn't enough, since all could share the same mistake.
        EXPECT_EQ(evening.account.store.transaction([&](Tx &tx) { return mistakesInBooks(tx, cafeId, {{"milk", evening.milk}}); }), "") << "seed " << seed;
        EXPECT_EQ(evening.account.store.transaction(&pointsTooMany), 0) << "seed " << seed;
        for (const auto &till : evening.all) {
            EXPECT_EQ(Evening::tablesOf(*till), Evening::tablesOf(*evening.all[0])) << "seed " << seed;
            // Nothing may remain of what was laid over the orders from the local network, as the
            // server has it all by now.
            EXPECT_EQ(ordersOverlay().items(till->tx, cafeId).size(), 0u) << "seed " << seed;
            EXPECT_EQ(pendingChangeCount(till->tx), 0) << "seed " << seed;
            EXPECT_EQ(till->settings(), evening.all[0]->settings()) << "seed " << seed;
        }
        const auto wasRefused = [](const auto &till) { return !till->refused.isEmpty(); };   // two tills, cut off from each other, served one table
        if (std::ranges::none_of(evening.all, wasRefused))
            EXPECT_EQ(Evening::tablesOf(*evening.all[0]), evening.tablesAsTheyAre()) << "seed " << seed;
    }
}
