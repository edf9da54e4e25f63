// What the owner reads of money that went: nobody has to have asked for a right to make it go.
#include "cloud/store/approvals.h"
#include "cloud/store/audit.h"
#include "cloud/two_tills.h"
#include "features/billing/scripted_host.h"
#include "features/day/shifts.h"
#include "features/money/money_commands.h"
#include "features/orders/day_closes.h"
#include "features/security/audit_log.h"

namespace {

// Plays out losses at two tills, such as dishes struck off, bills made smaller and drawers that
// don't tally, and compares the owner's log with them as plain text. The work goes through the
// tills' own commands; noted() then reads the log on the server and returns the rows added since
// its last call. It keeps its place in seen, so a call uses up the news: rows that don't matter to
// a check must be read away before it. Sums in the code are in paise and those in the texts in
// rupees, with tea at ₹15 and coffee at ₹20.
struct AuditLog : TwoTills {
    // The whole log as last read, oldest row first. Its length marks where the next news begins.
    QStringList seen;

    // Since it was last asked, the first one first: "Day closed 01/01/2027 · 2 bills · ₹35 · Cash matched".
    QStringList noted()
    {
        // The page below is read from the server, so what the tills did has to have arrived there
        // first.
        expectAgreement();
        const JsonObject page = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 1000); });
        QStringList all;
        for (const Json &row : elementsOf(page.if_contains("rows"))) {
            const AuditRow act = AuditRow::fromJson(row.as_object()).value();
            // Prepending turns the page round, so that new rows land at the end of the list. Title
            // and ref make up the first part, followed by the amount and then the details.
            all.prepend((QStringList{act.title() + ' ' + act.ref, auditAmount(act, "₹")} + auditDetails(act, "₹")).join(" · "));
        }
        // Goes by the count alone: with 3 rows seen and 5 read, the last 2 are news. This needs a
        // log that only grows and a page that holds all of it.
        const QStringList news = all.mid(seen.size());
        seen = all;
        return news;
    }
};

}

TEST_F(AuditLog, ABillThatShrinksBeforeItIsSettled)
{
    // Two teas and a coffee make ₹50. The second coffee brings it to ₹70, and a bill that grows
    // leaves no row.
    const BillContent shown{.lines = {tea(2), coffee()}};
    const Bill printed = counter.save(shown, {.payLater = true});
    counter.save({.lines = {tea(2), coffee(2)}}, {.payLater = true, .reuse = printed});
    EXPECT_EQ(noted(), QStringList()) << "the guests had one more";
    // The bill is read again because printed still holds the first save. The drop is told from the
    // ₹70 last saved, not from the ₹50 first shown, and under the same number.
    counter.save(paid({tea(2)}), {.reuse = counter.bill(printed.id)});
    EXPECT_EQ(noted(), QStringList{"Saved bill edited " + printed.number + " · ₹70 → ₹30"});
}

namespace {

// One way to settle a bill that was printed for two coffees, with the row it should leave.
// ofKitchen takes the value of noted unless a case names its own, so a case without texts expects
// silence both times.
struct Resold {
    const char *name;
    QList<BillLine> lines;                       // once two coffees for ₹40 were printed
    const char *noted = "", *ofKitchen = noted;  // where a table's KOT has them
    const char *note = "";
};

}

// A printed bill may serve for others, once its guests have paid.
TEST_F(AuditLog, WhatIsTakenOffAPrintedBill)
{
    // Lines are told apart by their id, not by their dish. Two coffees under "L9" cost the same
    // ₹40, yet they count as other goods, and the two that were ordered are reported as gone.
    const BillLine ordered = coffee(2);
    const char *const allGone = "Table items cancelled BILL · Items worth ₹40 · 2 × Coffee", *const allCooked = "Table items cancelled T1 · Items worth ₹40 · 2 × Coffee";
    const Resold cases[] = {
        {"only paid", {ordered}},
        {"one more", {ordered, tea(1, "L9")}},
        {"another note", {ordered}, "", "", "by the window"},
        {"fewer", {coffee(1)}, "Saved bill edited BILL · ₹40 → ₹20", "Table items cancelled T1 · Items worth ₹20 · 1 × Coffee"},
        {"others that are cheaper", {tea(2, "L9")}, allGone, allCooked},
        {"others that are dearer", {tea(3, "L9")}, allGone, allCooked},
        {"others for the same", {coffee(2, "L9")}, allGone, allCooked},
    };
    // Every case runs four times: as a takeaway bill and as a table's bill, each with and without
    // a KOT. For the takeaway the row is the same either way; for the table a KOT changes whose
    // name it carries, T1 instead of the bill's number.
    for (const Resold &one : cases)
        for (const bool hasKot : {false, true}) {
            BillContent content = paid(one.lines);
            content.note = one.note;
            const Bill printed = counter.save({.lines = {ordered}, .type = OrderType::Takeaway}, {.takesKot = hasKot, .payLater = true});
            (void)counter.save(content, {.takesKot = hasKot, .reuse = counter.bill(printed.id)});
            // The number differs from run to run, so it is replaced by BILL before the texts are
            // compared.
            EXPECT_EQ(noted().join("; ").replace(printed.number, "BILL").toStdString(), one.noted) << one.name << hasKot;

            // Without a KOT the same dishes are put on the table as a direct order.
            waitFor(counter.billing->sendKot(counter.restaurant, "T1", {ordered}, asha, {.direct = !hasKot}));
            const SeenTable guests = counter.seen("T1").value();
            BillContent all = paid(guests.order.unbilledLines());
            const Bill ofTable = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, guests, all, asha, true));
            // The table gave its lines ids and KOT numbers of its own. A case that keeps the
            // ordered coffees must carry those over, or they would look like other goods; lines
            // under "L9" are left as they are.
            for (BillLine &line : content.lines)
                if (line.id == ordered.id)
                    std::tie(line.id, line.kotNo) = std::tie(all.lines[0].id, all.lines[0].kotNo);
            (void)waitFor(counter.billing->billTable(counter.restaurant, counter.menu, counter.seen("T1").value(), content, asha, false, counter.bill(ofTable.id)));
            // Making the printed bill and settling it are read together, so the print itself must
            // not leave a row either.
            EXPECT_EQ(noted().join("; ").replace(ofTable.number, "BILL").toStdString(), hasKot ? one.ofKitchen : one.noted) << one.name << hasKot;
            pass(2000);
        }
}

TEST_F(AuditLog, DishesThatWereCookedAndAreOnNoBill)
{
    // Settles what is still unbilled at a table after edit has changed the lines. What edit
    // removes or lowers was cooked but gets paid by nobody.
    const auto bill = [this](const QString &table, const std::function<void(QList<BillLine> &)> &edit) {
        const SeenTable guests = counter.seen(table).value();
        QList<BillLine> lines = guests.order.unbilledLines();
        edit(lines);
        waitFor(counter.billing->billTable(counter.restaurant, counter.menu, guests, paid(lines), asha, false));
    };
    counter.sendKot("T1", {tea(3), coffee(2)});
    const SeenTable guests = counter.seen("T1").value();
    BillLine one = guests.order.unbilledLines().first();
    one.qty = 1;
    // One of the three teas is paid alone. The next bill takes the other two and both coffees, so
    // the two bills together cover everything that was cooked.
    waitFor(counter.billing->partBill(counter.restaurant, counter.menu, guests, paid({one}), asha));
    bill("T1", [](QList<BillLine> &) {});
    EXPECT_EQ(noted(), QStringList()) << "all was paid, in two bills";

    counter.sendKot("T2", {tea(3), coffee(2)});
    // Drops both coffees and one of three teas: ₹40 and ₹15 make the ₹55 below, told in one row.
    bill("T2", [](QList<BillLine> &lines) {
        lines.removeLast();
        lines.first().qty = 2;
    });
    EXPECT_EQ(noted(), QStringList{"Table items cancelled T2 · Items worth ₹55 · 1 × Tea, 2 × Coffee"});

    counter.sendKot("T3", {tea(3)});
    std::optional<Bill> printed;
    // The first round prints a new bill for three teas, as printed is still empty. The second
    // prints the same bill again with one tea.
    for (const double teas : {3, 1}) {
        QList<BillLine> lines = counter.seen("T3")->order.unbilledLines();
        lines[0].qty = teas;
        printed = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, *counter.seen("T3"), {.lines = lines}, asha, true, printed));
    }
    waitFor(counter.billing->cancel(counter.restaurant, *printed, {}, asha, "Wrong table"));
    // Cancelling the bill frees its lines again, but with the one tea it last had and not the
    // three that were cooked.
    bill("T3", [](QList<BillLine> &lines) { EXPECT_EQ(lines[0].qty, 1); });
    // Only the last row counts here, since lowering and cancelling the bill may leave rows of
    // their own. Two teas at ₹15 make the ₹30.
    EXPECT_EQ(noted().last(), "Table items cancelled T3 · Items worth ₹30 · 2 × Tea") << "they were taken off a bill that is cancelled";
}

TEST_F(AuditLog, WhoHasAllowedToTakeDishesOff)
{
    server.store.transaction([this](Tx &tx) { cloud::setPin(tx, owner, "1379"); });
    // Gets a new approval with the owner's PIN at each call, so that every step below hands in its
    // own.
    const auto approval = [this] {
        return std::optional(server.store.transaction([this](Tx &tx) { return cloud::approve(tx, counter.restaurant, "kot", "1379").id; }));
    };
    // Wants exactly one new row and checks it up to the words "Approved by"; the name after them
    // is left open. The size is asserted first because log[0] needs a row.
    const auto expectApproved = [this](const char *what) {
        const QStringList log = noted();
        ASSERT_EQ(log.size(), 1) << log.join("; ").toStdString();
        EXPECT_TRUE(log[0].startsWith(what + QStringLiteral(" · Approved by "))) << log[0].toStdString();
    };
    // The coffees are left off once on a bill to be paid later and once on one that is settled at
    // once. Both ways have to name the approval.
    for (const bool payLater : {true, false}) {
        counter.sendKot("T1", {tea(3), coffee(2)});
        const SeenTable guests = counter.seen("T1").value();
        const BillContent content = paid({guests.order.unbilledLines().first()});
        waitFor(counter.billing->billTable(counter.restaurant, counter.menu, guests, content, asha, payLater, std::optional<Bill>(), approval()));
        expectApproved("Table items cancelled T1 · Items worth ₹40 · 2 × Coffee");
        // Settles the printed bill, which leaves T1 free for the next round. Its rows are not read
        // here but with the next check, which allows just one, so settling must not report the
        // coffees a second time.
        if (payLater)
            waitFor(counter.billing->billTable(counter.restaurant, counter.menu, *counter.seen("T1"), content, asha, false, counter.bill(counter.seen("T1")->order.printed->billId)));
        pass(2000);
    }

    const auto carts = counter.device.get<HeldCartsStore>();
    const HeldPlace place = HeldPlace::of(counter.restaurant);
    HeldCart held = waitFor(carts->send(place, {.cart = {.lines = {tea(3), coffee()}}}));
    held.cart.lines.removeLast();
    // The cart that comes back is kept, as the cancelling below has to start from an order without
    // the coffee. That is why it reports only three teas, ₹45.
    held = waitFor(carts->send(place, held, std::optional<HeldCart>(), approval()));
    expectApproved("Table items cancelled Counter · Items worth ₹20 · 1 × Coffee");
    waitFor(carts->cancel(counter.restaurant, held, nullptr, approval()));
    expectApproved("Table items cancelled Counter · Items worth ₹45 · 3 × Tea");
}

TEST_F(AuditLog, AnOrderAtTheCounterThatWasCookedAndNobodyPaid)
{
    const auto carts = counter.device.get<HeldCartsStore>();
    const HeldPlace place = HeldPlace::of(counter.restaurant);
    // Sends a fresh order of three teas and a coffee, ₹65, to the kitchen and returns it as held.
    const auto cook = [&] { return waitFor(carts->send(place, {.cart = {.lines = {tea(3), coffee()}}})); };
    HeldCart fewer = cook();
    // The order reads the same as before, but its coffee has a new id. So the cooked one counts as
    // taken off, for ₹20, and the new one doesn't make up for it.
    fewer.cart.lines = {fewer.kitchen.first(), coffee(1, "L3")};
    waitFor(carts->send(place, fewer));
    EXPECT_EQ(noted(), QStringList{"Table items cancelled Counter · Items worth ₹20 · 1 × Coffee"});
    waitFor(carts->cancel(counter.restaurant, cook(), nullptr));
    EXPECT_EQ(noted(), QStringList{"Table items cancelled Counter · Items worth ₹65 · 3 × Tea, 1 × Coffee"});

    // Opens the bill from the held order, keeps only the first of its cooked lines and saves. With
    // 1 the coffee is missing from the bill; with 2 everything is on it and nothing may be noted.
    const auto sell = [&](qsizetype lines) {
        const HeldCart held = cook();
        ScriptedHost screen;
        const auto flow = BillFlow::open(counter.device.providers, screen, counter.restaurant, {.held = held});
        Cart cart = held.cart;
        cart.lines = held.kitchen.first(lines);
        flow->setCart(cart);
        waitFor(flow->save());
        return noted();
    };
    EXPECT_EQ(sell(1), QStringList{"Table items cancelled Counter · Items worth ₹20 · 1 × Coffee"});
    EXPECT_EQ(sell(2), QStringList());
}

TEST_F(AuditLog, ADrawerThatWasShort)
{
    // The count stays at ₹1000 while the expected sum moves with the opening. Opened with ₹1000 it
    // should hold ₹1050, so ₹50 are short; opened with ₹950 it matches.
    const auto close = [this](qint64 opening) {
        const DayClose day{.sales = {}, .opening = opening, .expected = opening + 5000, .counted = 100'000};
        waitFor(counter.orders->change(cafeId, closeDay, 20270115, day.toJson()));
        return noted();
    };
    EXPECT_EQ(close(100'000), QStringList{"Day closed 15/01/2027 · 0 bills · ₹0 · Cash short by ₹50"});
    // The same day is closed a second time, and that leaves a row of its own.
    EXPECT_EQ(close(95'000), QStringList{"Day closed 15/01/2027 · 0 bills · ₹0 · Cash matched"});
}

// Guests pay after the drawer was counted, and the next morning a bill of the day before is put right: it had been paid in cash.
TEST_F(AuditLog, ADayThatBeganWithLessThanWasLeft)
{
    const auto close = [this](qint64 day, qint64 opening, std::optional<qint64> counted = 100'000) {
        // The time of the close is stored with it, so that cash taken later can be told from cash
        // that was already counted.
        const DayClose drawer{.sales = {}, .opening = opening, .expected = 100'000, .counted = counted, .at = counter.device.now};
        waitFor(counter.orders->change(cafeId, closeDay, day, drawer.toJson()));
        return noted().join("; ").toStdString();
    };
    const Bill wrong = counter.save(paid({tea(2)}, "upi"));
    pass(60'000);
    close(20270115, 100'000);
    pass(60'000);
    counter.save(paid({coffee()}));
    pass(20 * 3'600'000);
    // Turns ₹30 from UPI into cash after the drawer was counted. The money itself came in before
    // the count, so it must not raise what the next morning should find.
    waitFor(counter.billing->edit(counter.restaurant, counter.menu, wrong, paid({tea(2)}), asha));
    noted();
    // ₹1000 were counted and ₹20 came in for the coffee afterwards, which makes 102'000. Were the
    // corrected ₹30 added as well, this opening would be reported as too low.
    EXPECT_EQ(close(20270116, 102'000), "Day closed 16/01/2027 · 0 bills · ₹0 · Cash matched");
    // Closing the 16th again is still measured against the evening of the 15th: 102'000 less
    // 82'000 is ₹200.
    EXPECT_EQ(close(20270116, 82'000), "Day closed 16/01/2027 · 0 bills · ₹0 · Cash matched · Opened with ₹200 less than was left");
    pass(24 * 3'600'000);
    // Without a count there is neither a match nor a shortage to tell, so the row ends after the
    // sales.
    EXPECT_EQ(close(20270117, 100'000, {}), "Day closed 17/01/2027 · 0 bills · ₹0");
    EXPECT_EQ(close(20270118, 80'000), "Day closed 18/01/2027 · 0 bills · ₹0 · Cash matched · Opened with ₹200 less than was left") << "nobody had counted the night before";
}

namespace {

// What may happen between two closes, and what the next close should say about its opening. The
// text in noted is only the part after "Cash matched".
struct Night {
    const char *name;
    void (*happens)(BillingTill &till);      // after ₹1000 were counted in the evening
    qint64 opening;                          // as typed the next day
    const char *noted = "";
};

}

TEST_F(AuditLog, WhatANightTakesFromTheDrawer)
{
    const auto sell = [](BillingTill &till) { (void)till.save(paid({coffee()})); };
    const auto takeHome = [](BillingTill &till) { waitFor(till.data->change(cafeId, recordMoney, "cash", -60'000, "Taken home")); };
    // Closes the same day once more with ₹700. The next opening is measured against this later
    // count, not the ₹1000 before it.
    const auto countAgain = [](BillingTill &till) {
        const DayClose drawer{.sales = {}, .opening = 0, .expected = 70'000, .counted = 70'000, .at = till.device.now};
        waitFor(till.orders->change(cafeId, closeDay, int(till.desk().today), drawer.toJson()));
    };
    // Moves only the counter's clock on by a day and sells there, so a day with cash in it passes
    // without a close. The next opening must still include that ₹20.
    const auto sellAndLeaveOpen = [](BillingTill &till) {
        till.device.now += 24 * 3'600'000;
        (void)till.save(paid({coffee()}));
    };
    const auto sleep = [](BillingTill &) {};
    // The opening should be the last count plus the cash that came and went since: 100'000 and a
    // coffee make 102'000, and 100'000 less the 60'000 taken home leaves 40'000. A zero is
    // compared like any other sum, and a surplus is told as well, even of ₹1.
    const Night nights[] = {
        {"all is there", sleep, 100'000},
        {"less is there", sleep, 70'000, " · Opened with ₹300 less than was left"},
        {"nothing is typed", sleep, 0, " · Opened with ₹1000 less than was left"},
        {"more is there", sleep, 100'100, " · Opened with ₹1 more than was left"},
        {"sold after the close", sell, 102'000},
        {"sold after the close, and taken", sell, 100'000, " · Opened with ₹20 less than was left"},
        {"taken home", takeHome, 40'000},
        {"taken home, and more", takeHome, 30'000, " · Opened with ₹100 less than was left"},
        {"counted twice", countAgain, 70'000},
        {"a day that nobody closed", sellAndLeaveOpen, 102'000},
        {"a day that nobody closed, and taken", sellAndLeaveOpen, 100'000, " · Opened with ₹20 less than was left"},
    };
    const auto close = [this](qint64 opening) {
        const DayClose drawer{.sales = {}, .opening = opening, .expected = 100'000, .counted = 100'000, .at = counter.device.now};
        waitFor(counter.orders->change(cafeId, closeDay, int(counter.desk().today), drawer.toJson()));
        // Cuts off everything up to "Cash matched", so the date and the sales, which vary, don't
        // matter.
        return noted().join("; ").section("Cash matched", 1).toStdString();
    };
    for (const Night &night : nights) {
        // The evening close that sets the count. Its own remark on the opening of 0 is read away
        // and not checked.
        close(0);
        pass(60'000);
        night.happens(counter);
        // Brings the tablet and the server's time up to the counter, which one of the nights moves
        // ahead alone. For the others this is zero.
        const qint64 passed = counter.device.now - tablet.device.now;
        now += passed;
        tablet.device.now += passed;
        noted();
        pass(24 * 3'600'000);
        EXPECT_EQ(close(night.opening), night.noted) << night.name;
        // Another day goes by, so that the next night starts with a close on a date of its own.
        pass(24 * 3'600'000);
    }
}

TEST_F(AuditLog, WhoStartedADayIsKnownOnAllDevices)
{
    // The day is started on the counter and looked up on the tablet, so the name has to travel
    // with it.
    waitFor(counter.orders->change(cafeId, startDay, 20270115, 100'000, QString(), asha));
    expectAgreement();
    const auto opens = dayOpensProvider(tablet.device.providers, cafeId);
    ASSERT_TRUE(spinUntil([&] { return opens->isReady(); }));
    ASSERT_EQ(opens->value().size(), 1);
    EXPECT_EQ(opens->value().first().byName, "Asha");
}
