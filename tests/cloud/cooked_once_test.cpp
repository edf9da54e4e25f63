// Random evenings of one kitchen: tables, takeaways, deliveries and saved carts, bills that are paid before the food is ready, guests who move,
// and a phone that is offline for long. Each dish is cooked once, and nothing stays to be cooked that nobody waits for.
//   EVENINGS=200 build/dev/tests/cloud_tests --gtest_filter='*KitchenEvening*:*KitchenPaper*'     as many more
#include "cloud/two_tills.h"
#include "core/minutes.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/kitchen/kitchen_status.h"
#include "features/printing/print_actions.h"
#include "features/printing/print_station_worker.h"
#include "features/selling/held_carts.h"
#include "features/selling/kitchen_slips.h"
#include "features/selling/typed_kots.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include <QRegularExpression>
#include <random>

namespace {

// One evening, played from a seed that is the test's parameter, so the same number makes the same
// random choices again. The deeds act on the tills and keep books beside them: what was ordered,
// what was taken off, how often a dish was cooked. The test compares these books with bills,
// tables and display at the end.
struct KitchenEvening : TwoTills, ::testing::WithParamInterface<int> {
    std::mt19937 random{uint(GetParam())};
    QMap<QString, int> cooked;               // by the note that each dish has of its own
    // A note stays in wanted even after its dish is taken off; takenOff marks those that must be
    // on no bill or table at the end. The deeds are a log that is printed when the evening fails.
    QStringList wanted, takenOff, deeds;
    bool isPhoneOffline = false;

    int anyOf(qsizetype count) { return int(random() % uint(count)); }
    // The number is the count of dishes so far, so the first is "guest 0" with the id N0 and no
    // two dishes share a note. Whoever calls this must order the dish or put its note into
    // takenOff, because the test expects exactly one charge for it otherwise.
    BillLine dish()
    {
        BillLine line = anyOf(2) ? tea() : coffee();
        line.note = QStringLiteral("guest %1").arg(wanted.size());
        line.id = QStringLiteral("N%1").arg(wanted.size());
        wanted << *line.note;
        return line;
    }
    // The kitchen's screen stands at the counter.
    QList<KitchenTicket> display() { return counter.device.run([this](Tx &tx) { return ticketsNow(tx, counter.desk(), counter.menu); }); }
    void cook(const KitchenTicket &ticket)
    {
        // Only queued lines count: a ticket can also hold lines that are ready, and counting those
        // again would look like a dish cooked twice.
        for (const BillLine &line : ticket.linesAt(LineStatus::Queued))
            ++cooked[*line.note];
        counter.device.run([&](Tx &tx) { markTicketReady(tx, cafeId, ticket, asha); });
    }
    // Its guests have it, and pay, want less, or find a mistake in it.
    void changeBill(BillingTill &till, const SeenTable &table, const Bill &bill)
    {
        const int deed = anyOf(4);
        deeds << "bill " + QString::number(deed);
        QList<BillLine> lines = linesToBill(table.order, bill);
        // A cancelled bill takes nothing off: its dishes are expected to be due at the table
        // again, so takenOff stays as it is.
        if (deed == 0) {
            waitFor(till.billing->cancel(till.restaurant, bill, {}, asha, "Wrong"));
        } else if (deed == 1 && lines.size() > 1) {
            // The first dish is left out of the new bill, which replaces the one passed as the
            // last argument. With a single line this deed falls through to paying, so a bill is
            // not emptied here.
            takenOff << *lines.takeFirst().note;
            waitFor(till.billing->billTable(till.restaurant, till.menu, table, {.lines = lines}, asha, true, bill));
        } else {
            waitFor(till.billing->settle(till.restaurant, bill, {.payments = {{"cash", bill.total}}}, asha));
        }
    }
    // Nobody cooks or pays what is saved for later, until it is sent.
    void saveForLater(BillingTill &till, const SeenTable &table)
    {
        // Saved dishes stand in takenOff while they wait, since an evening may end before they are
        // sent. Sending the first saved group strikes its notes from that list again, and from
        // then on the dishes must be charged and cooked like others.
        if (const QList<HeldItems> &held = table.order.held; !held.isEmpty()) {
            for (const BillLine &line : held[0].lines)
                takenOff.removeAll(*line.note);
            waitFor(till.billing->sendKot(till.restaurant, table.id, held[0].lines, asha, {.fromHeld = held[0].hid}));
        } else {
            const BillLine line = dish();
            takenOff << *line.note;
            waitFor(till.billing->hold(till.restaurant, TypedKot{.tableId = table.id, .lines = {line}}, asha));
        }
        deeds << "later " + table.id;
    }
    // Without a printed bill: something is taken off, others join, or one who has paid was billed wrongly.
    bool changeOrder(BillingTill &till, const SeenTable &table)
    {
        const int deed = anyOf(3);
        const Guests guests{table.id, table.order.no, table.order.by.id};
        const QList<BillLine> lines = table.order.unbilledLines();
        // At least two lines are needed, so that the table keeps something after the cancellation.
        if (deed == 0 && lines.size() > 1 && !table.order.printed) {
            takenOff << *lines[0].note;
            // T3 joins T1 only while it has neither a printed bill nor a part that is paid. Both
            // are tables of the counter, so the guests don't change tills. No dish is taken off:
            // what T3 ordered is still expected once, now at T1.
            waitFor(till.orders->change(cafeId, cancelItems, guests, QList{KotLines{lines[0].kotNo, {lines[0]}}}, std::optional<QString>(), asha));
        } else if (const auto other = table.id == u"T1" ? till.seen("T3") : std::nullopt; deed == 1 && other && !other->order.printed && other->order.parts.isEmpty()) {
            waitFor(till.orders->change(cafeId, mergeTables, guests, QStringList{"T3"}, asha));
        } else if (deed == 2 && !table.order.parts.isEmpty()) {
            waitFor(till.billing->cancel(till.restaurant, till.bill(table.order.parts[0].billId).value(), {}, asha, "Wrong"));
        } else {
            return false;
        }
        deeds << "order " + QString::number(deed);
        return true;
    }
    // The guests have paid, and the food isn't ready: they want more, or less.
    void changePaidBill()
    {
        const auto bill = counter.anyBill(random);
        // Bills that are unpaid, void or for a part of a table are passed over. Two lines are the
        // least, because one may be taken off below and the bill must keep something.
        if (!bill || !bill->isSettled() || bill->status == BillStatus::Voided || bill->partBill || bill->lines.size() < 2)
            return;
        deeds << "edit " + bill->number;
        BillContent content = paid(bill->lines);
        content.type = bill->type;
        if (anyOf(2))
            takenOff << *content.lines.takeFirst().note;
        else
            content.lines << dish();
        // The payment is worked out after the lines have changed, so that it matches the new total
        // and not the old one.
        content.payments = {{"cash", totalOf(content.lines)}};
        waitFor(counter.billing->edit(counter.restaurant, counter.menu, *bill, content, asha, true));
    }
    // Of a dish that somebody wants: on bills that hold, and still due at tables.
    QMap<QString, double> charged()
    {
        QMap<QString, double> all;
        const auto add = [&all](const QList<BillLine> &lines) {
            for (const BillLine &line : lines)
                all[*line.note] += line.qty;
        };
        for (const Bill &bill : counter.device.run([this](Tx &tx) { return billsOfDay(tx, cafeId, counter.desk().today); }))
            if (bill.status != BillStatus::Voided)
                add(bill.lines);
        for (int i = 1; i <= 6; ++i)
            if (const auto table = counter.seen("T" + QString::number(i))) {
                const auto bill = table->order.hasBill() ? counter.bill(table->order.printed->billId) : std::nullopt;
                QList<BillLine> due = linesToBill(table->order, bill);
                // What is on the table's printed bill was counted with the bills above. If the
                // bill has N3 and N4 and the table ordered N5 later, the bill brings the first two
                // and only N5 may be added here; without this line N3 and N4 would count as 2.
                due.removeIf([&bill](const BillLine &line) { return bill && std::ranges::find(bill->lines, line.id, &BillLine::id) != bill->lines.end(); });
                add(due);
            }
        return all;
    }
    // Serves one table with whatever suits its state. The steps are tried in order and each
    // returns when it has acted: an empty table orders, a printed bill is dealt with before
    // anything that assumes there is none, and what is left at the end is billed.
    void serveTable(BillingTill &till, const QString &table)
    {
        const auto seen = till.seen(table);
        const int deed = anyOf(6);
        deeds << table + ' ' + QString::number(deed);
        if (!seen || deed < 2) {
            till.sendKot(table, {dish(), dish()});
            return;
        }
        if (anyOf(4) == 0)
            return saveForLater(till, *seen);
        if (const auto printed = seen->order.hasBill() ? till.bill(seen->order.printed->billId) : std::nullopt) {
            changeBill(till, *seen, *printed);
            return;
        }
        // Guests move only from T1 to T2 or from T5 to T6, and only if that table is free as far
        // as this till knows. Both tables of a pair belong to the same till, so the phone can do
        // this offline without taking a table that the counter serves.
        if (const QString next = table == u"T1" ? "T2" : table == u"T5" ? "T6" : QString(); deed == 5 && !next.isEmpty() && !till.seen(next)) {
            waitFor(till.orders->change(cafeId, moveGuests, Guests{table, seen->order.no, asha.id}, next, asha));
            return;
        }
        if (anyOf(4) == 0 && changeOrder(till, *seen))
            return;
        QList<BillLine> lines = seen->order.unbilledLines();
        if (lines.isEmpty())
            return;
        // One guest pays for the first line alone. There must be a second line, so that the table
        // has something left to pay.
        if (deed == 2 && lines.size() > 1) {
            waitFor(till.billing->partBill(till.restaurant, till.menu, *seen, paid({lines[0]}), asha));
            return;
        }
        // This dish has had no KOT of its own before the bill, and the kitchen must still get it
        // exactly once.
        if (anyOf(2))
            lines << dish();                 // on the bill itself
        if (deed == 3 && lines.size() > 1)
            takenOff << *lines.takeFirst().note;
        const bool payLater = anyOf(2);
        // With payLater the bill is printed without payments and the table can come back to
        // changeBill(); otherwise it is paid at once, perhaps before the food is ready.
        waitFor(till.billing->billTable(till.restaurant, till.menu, *seen, payLater ? BillContent{.lines = lines} : paid(lines), asha, payLater));
    }
    void sellTakeaway()
    {
        BillContent content = paid({dish(), dish()});
        content.type = anyOf(2) ? OrderType::Takeaway : OrderType::Delivery;
        const Bill bill = counter.save(content, {.takesKot = true});
        if (anyOf(2))
            return;
        // The edit starts from the lines as they were saved, not from those that were passed in,
        // and adds a third dish. The first two must not be cooked again because of it, even when
        // the bill becomes a dine-in one.
        content.lines = bill.lines + QList{dish()};
        content.payments = {{"cash", totalOf(content.lines)}};
        if (anyOf(2))
            content.type = OrderType::DineIn;
        waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, content, asha, true));
    }
    // The kitchen makes it from paper, and the guest adds something when they pay.
    void sellSavedCart()
    {
        const HeldPlace here{.restaurantId = cafeId};
        const HeldCart held = counter.device.run([&](Tx &tx) { return sendHeldCart(tx, here, {.cart = {.type = OrderType::Takeaway, .lines = {dish()}}}); });
        // Counted here because the kitchen works from paper, and nobody marks this dish ready on
        // the display. From now on the display must not offer it again, or cook() would count it a
        // second time.
        ++cooked[*held.kitchen[0].note];
        pass(20 * 60'000);
        BillContent content = paid(held.cart.lines + QList{dish()});
        content.type = OrderType::Takeaway;
        // Runs alongside the saving of the bill. The kitchen's status goes over to the bill before
        // the cart is removed, and both happen with the same Tx, so the dish that is already made
        // isn't queued anew under the bill.
        const auto end = [&](Tx &tx, const Bill &bill) {
            carryKitchenStatus(tx, cafeId, held.id, held.kitchen, held.kots, bill);
            removeHeldCart(tx, here, held.id, held);
        };
        counter.save(content, {.takesKot = true, .alongside = end});
    }
    void doAnything()
    {
        // Between 1 and just under 61 seconds pass before each deed. Of the eleven, three serve
        // tables at the counter (T1 to T3), two at the tablet (T5 and T6) and two cook, so the two
        // tills don't serve the same table.
        pass(1000 + anyOf(60'000));
        const int deed = anyOf(11);
        if (deed == 10)
            changePaidBill();
        else if (deed == 0)
            tablet.wire.set((isPhoneOffline = !isPhoneOffline) ? Wire::Cut : Wire::Whole);
        else if (deed < 4)
            serveTable(counter, "T" + QString::number(1 + anyOf(3)));
        else if (deed < 6)
            serveTable(tablet, "T" + QString::number(5 + anyOf(2)));
        else if (deed == 6)
            sellTakeaway();
        else if (deed == 7)
            sellSavedCart();
        else if (const QList<KitchenTicket> tickets = display(); !tickets.isEmpty())
            cook(tickets[anyOf(tickets.size())]);
        (void)counter.trySync();
        // The tablet goes on serving its tables while it is cut off, and only its syncing is left
        // out. The counter syncs before and after it, so that it can pass on its own news first
        // and then fetch what the tablet has sent.
        if (!isPhoneOffline)
            (void)tablet.trySync();
        (void)counter.trySync();
    }
};

// The same by paper. Whoever orders, the counter prints the tea and the tablet the coffee; each dish has a slip of its own at its station.
struct KitchenPaper : TwoTills, ::testing::WithParamInterface<int> {
    // Stands in for the person at the till. Questions go to decide, which SetUp() fills in, and
    // problems go to hear, which does nothing until KitchenWaiter::sent() replaces it.
    struct Waiter : PrintHost {
        std::function<std::optional<PrintQuestion::Answer>(const PrintQuestion &)> decide;
        std::function<void(const QString &)> hear = [](const QString &) {};
        void tell(const QString &) override {}
        bool tellProblem(const QString &problem) override
        {
            hear(problem);
            return true;
        }
        bool isShown() const override { return true; }
        Task<std::optional<PrintQuestion::Answer>> ask(PrintQuestion question) override { co_return decide(question); }
        Task<bool> addPrinter(PrinterRole) override { co_return false; }
        Task<> showPrinters() override { co_return; }
    };
    std::mt19937 random{uint(GetParam())};
    VirtualPrinter teas, coffees, master;    // the last at the counter
    // In isOff, 0 is the tea printer at the counter and 1 the coffee printer at the tablet;
    // turn(), letPrint() and readSlips() rely on that order. isCancelling tells the waiter's
    // decide what kind of slip is being asked about.
    bool isOff[2] = {}, isPhoneOffline = false, isCancelling = false;
    bool isToldByWaiter = false;             // what doesn't print; else somebody prints it again
    std::shared_ptr<Waiter> waiter = std::make_shared<Waiter>();
    QMap<QString, double> wanted;            // by the note that each dish has of its own
    QStringList deeds;
    QStringList kitchen;                     // all that it has read and heard
    qsizetype read[2] = {};

    int anyOf(qsizetype count) { return int(random() % uint(count)); }
    void SetUp() override
    {
        TwoTills::SetUp();
        waitFor(counter.data->change(cafeId, changeMenu, parseJsonObject(R"({"st.KITCHEN":{"n":"Kitchen"},"st.BAR":{"n":"Bar"},"dst":"KITCHEN","d.TEA":{"n":"Tea","p":1500},"d.COFFEE":{"n":"Coffee","st":"BAR","p":2000}})")));
        // A cancellation can't be left unprinted, because reprint() only goes through the KOTs of
        // an order and would never bring it back. Choosing the main printer first turns both
        // printers on, so that the slip has somewhere to come out.
        waiter->decide = [this](const PrintQuestion &question) -> std::optional<PrintQuestion::Answer> {
            if (question.handOver && anyOf(2))
                return PrintQuestion::HandOver;
            if (!isCancelling && !isToldByWaiter && anyOf(2))
                return std::nullopt;         // "Save without printing"
            for (const int printer : {0, 1})
                turn(printer, true);
            return PrintQuestion::Main;
        };
        const PrinterConfig all{.id = "M", .name = "Pass", .role = PrinterRole::Master, .address = master.address(), .masterKot = true, .masterAlways = true};
        open(counter, "KITCHEN", {{.id = "K", .name = "Kitchen", .role = PrinterRole::Kot, .stationIds = {{"KITCHEN"}}, .address = teas.address()}, all});
        open(tablet, "*", {{.id = "B", .name = "Bar", .role = PrinterRole::Kot, .address = coffees.address()}});   // and tea where the kitchen's printer is off
        expectAgreement();
    }
    void open(BillingTill &till, const QString &station, const Printers &printers)
    {
        till.device.run([&](Tx &tx) { storePrinters(tx, cafeId, printers); });
        waitFor(till.device.get<PrintStations>()->registerStation(cafeId, {.id = till.device.run(&installId), .name = station, .kitchen = {{station}}}));
        till.device.get<PrintStationWorker>()->attach(till.restaurant);
    }
    // Does nothing if the printer is already in that state. Otherwise it waits until the printer
    // is idle, so that the switch doesn't fall into the middle of a slip.
    void turn(int printer, bool on)
    {
        if (isOff[printer] == !on)
            return;
        isOff[printer] = !on;
        VirtualPrinter &changed = printer ? coffees : teas;
        EXPECT_TRUE(spinUntil([&] { return !changed.isBusy(); }));
        on ? changed.switchOn() : changed.switchOff();
    }
    bool hasPrinted(BillingTill &till) { return till.device.run([&](Tx &tx) { return openJobs(tx, cafeId).isEmpty(); }); }
    void letPrint()
    {
        // Two rounds, so that a job made at one till can reach the other and the answer can come
        // back.
        for (int round = 0; round < 2; ++round) {
            (void)counter.trySync();
            if (!isPhoneOffline)
                (void)tablet.trySync();
        }
        for (BillingTill *till : {&counter, &tablet}) {
            emit till->device.get<Minutes>()->passed();
            // A till whose printer is off isn't waited for, as its jobs may stay open. The three
            // seconds are only a limit and running into it is no failure here; the tests check at
            // the end that nothing is left.
            spinUntil([&] { return isOff[till == &tablet] || hasPrinted(*till); }, 3000);
            if (till == &counter || !isPhoneOffline)
                (void)till->trySync();       // each tells at once what it has printed
        }
    }

    BillLine dish(BillLine line)
    {
        // Entries of wanted are lowered to 0 but not removed, so its size is a fresh number each
        // time. The id is put into capitals because the menu made in SetUp() knows the dishes as
        // TEA and COFFEE.
        line.note = QStringLiteral("guest %1").arg(wanted.size());
        line.id = QStringLiteral("N%1").arg(wanted.size());
        line.dishId = line.dishId.toUpper();
        wanted[*line.note] = line.qty = 1 + anyOf(3);
        return line;
    }
    KotSlip head(const QString &table) { return {.at = now / 1000, .type = OrderType::DineIn, .by = "Asha", .table = table}; }
    void print(BillingTill &till, KotSlip slip, const QString &table, PrintActions::Kind kind = PrintActions::FirstPrint)
    {
        // Set before printing, since printKot() may ask the waiter while it runs and decide reads
        // this.
        isCancelling = slip.cancelled;
        waitFor(till.device.get<PrintActions>()->printKot(till.restaurant, slip, waiter, table, kind));
        printed(till);
    }
    void send(BillingTill &till, const QString &table, const QList<BillLine> &lines, const KitchenChanges::Tags &tags = {})
    {
        KotSlip slip = head(table);
        slip.no = till.sendKot(table, lines);
        slip.lines = lines;
        // The hook comes before the slip is printed: a problem may be reported during printing,
        // and KitchenWaiter must know the KOT's lines by then.
        sent(till, slip);
        if (!tags.isEmpty())
            slip.update = KotUpdate{.tags = tags};
        print(till, slip, table);
    }
    void edit(BillingTill &till, const SeenTable &table)
    {
        const QList<BillLine> lines = table.order.unbilledLines();
        const BillLine &line = lines[anyOf(lines.size())];
        // Between 0 and two more than now. For a line of 2, a draw of 4 sends 2 more as a new KOT,
        // a draw of 0 cancels both, and a draw of 2 changes nothing. The same guest can therefore
        // stand on several KOTs.
        const double qty = anyOf(int(line.qty) + 3);
        const KitchenChanges changes = kotEdit(lines, {{line.id, qty}});
        wanted[*line.note] += qty - line.qty;
        if (!changes.cancelled.isEmpty()) {
            waitFor(till.orders->change(cafeId, cancelItems, table, changes.cancelled, std::optional<QString>(), asha));
            for (const KotSlip &slip : leftOutSlips(head(table.id), table.order, changes))
                print(till, slip, table.id);
        }
        if (!changes.added.isEmpty())
            send(till, table.id, changes.added, changes.addedTags);
    }
    // At times with less of a dish than before.
    void printBill(BillingTill &till, const SeenTable &table)
    {
        const std::optional<Bill> before = table.order.printed ? till.bill(table.order.printed->billId) : std::nullopt;
        QList<BillLine> lines = linesToBill(table.order, before);
        BillLine &less = lines[anyOf(lines.size())];
        // One portion is left out only when a bill was printed before, and only from two upwards,
        // so the line doesn't fall to 0. The kitchen hears of it from the slips printed after the
        // new bill is made.
        if (less.qty > 1 && before) {
            --less.qty;
            --wanted[*less.note];
        }
        const KitchenChanges left = leftOut(table.order, lines, before);
        waitFor(till.billing->billTable(till.restaurant, till.menu, table, {.lines = lines}, asha, true, before));
        for (const KotSlip &slip : leftOutSlips(head(table.id), table.order, left))
            print(till, slip, table.id);
    }
    void move(BillingTill &till, const SeenTable &table, const QString &to)
    {
        waitFor(till.orders->change(cafeId, moveGuests, Guests{table.id, table.order.no, asha.id}, to, asha));
        // The slips are made from the order as it was seen at the old table, but carry the new
        // table in their head. They must not lead the kitchen to make anything, so wanted stays as
        // it is.
        const auto moved = [&](Tx &tx) { return movedSlips(tx, cafeId, head(to), table.order, to, table.id); };
        for (const KotSlip &slip : till.device.run(moved))
            print(till, slip, to);
    }
    // Prints the first such KOT only, and says whether there was one, so callers repeat it until
    // it returns false.
    bool reprint(BillingTill &till, const QString &table)      // a KOT that hasn't printed, as far as this till knows
    {
        const auto seen = till.seen(table);
        for (const Kot &kot : seen ? seen->order.kots : QList<Kot>())
            if (!seen->order.printedKots.contains(kot.no)) {
                KotSlip slip = head(table);
                slip.no = kot.no;
                slip.lines = kot.lines;
                print(till, slip, table, PrintActions::Reprint);
                return true;
            }
        return false;
    }
    // Four hooks for KitchenWaiter. By paper alone the first three do nothing, and wait() only
    // lets 1 to 31 seconds pass.
    virtual void leave(BillingTill &, const SeenTable &) {}
    virtual void sent(BillingTill &, const KotSlip &) {}
    virtual void printed(BillingTill &) {}
    virtual void wait() { pass(1000 + anyOf(30'000)); }
    void doAnything()
    {
        wait();
        // T0 and T1 belong to the counter, T2 and T3 to the tablet. A deed that doesn't suit the
        // table falls through to the next condition that holds, so the numbers are not fixed to
        // one action each.
        const int deed = anyOf(14), place = anyOf(4);
        BillingTill &till = place < 2 ? counter : tablet;
        const QString table = "T" + QString::number(place);
        const auto seen = till.seen(table);
        deeds << table + ' ' + QString::number(deed);
        if (deed == 0)
            tablet.wire.set((isPhoneOffline = !isPhoneOffline) ? Wire::Cut : Wire::Whole);
        else if (deed < 3)
            turn(deed - 1, isOff[deed - 1]);
        else if (!seen || deed < 6)
            send(till, table, deed == 4 ? QList{dish(tea())} : QList{dish(tea()), dish(coffee())});
        else if (deed < 8 && !seen->order.printed && !seen->order.unbilledLines().isEmpty())
            edit(till, *seen);
        else if (deed < 10 && !isToldByWaiter)
            reprint(till, table);
        else if (deed < 12 && !seen->order.unbilledLines().isEmpty())
            printBill(till, *seen);
        else if (const QString other = "T" + QString::number(place ^ 1); deed == 12 && !till.seen(other))
            move(till, *seen, other);
        else if (deed == 13 && !seen->order.unbilledLines().isEmpty())
            leave(till, *seen);
        letPrint();
    }

    void readSlips()                         // what has come out of both printers since
    {
        for (const int printer : {0, 1}) {
            const VirtualPrinter &paper = printer ? coffees : teas;
            EXPECT_TRUE(spinUntil([&] { return !paper.isBusy(); }));
            // The position in read is kept between calls, so each slip is taken once. The master's
            // copies are left out, or every dish on the pass would count as made twice.
            for (; read[printer] < paper.jobs().size(); ++read[printer]) {
                kitchen << printedSlip(paper.jobs()[read[printer]], 80).text;
                wasRead(kitchen.last());
            }
        }
    }
    virtual void wasRead(const QString &) {}
    static QStringList slipsOf(const VirtualPrinter &printer)
    {
        QStringList slips;
        for (const QByteArray &job : printer.jobs())
            slips << printedSlip(job, 80).text;
        return slips;
    }
    // A cook makes what a slip says, but not what has "REPRINT" beside it or has only moved, and can't stop what they have never heard of.
    static QMap<QString, double> madeFrom(const QStringList &slips)
    {
        static const QRegularExpression quantity("Qty: (\\d+)"), guest(">> (guest \\d+)"), kot("KOT #(\\d+)");
        QMap<std::pair<QString, QString>, double> ofKots;
        for (const QString &slip : slips) {
            // Kept by guest and KOT, so that a cancellation lowers only the KOT it names. KOT #5
            // for 3, then cancelled by 1, leaves 2, and a reprint of it changes nothing; a further
            // KOT #8 for 1 makes 3 for that guest. A cancellation that comes before its order
            // stops at 0, and the order then counts in full. So a KOT that never came out must be
            // printed without "REPRINT", or too little is made.
            double &dish = ofKots[{guest.match(slip).captured(1), kot.match(slip).captured(1)}];
            const double qty = quantity.match(slip).captured(1).toDouble();
            dish = slip.contains("CANCELLED") ? std::max(0.0, dish - qty) : slip.contains("REPRINT") || slip.contains("CHANGED") ? dish : dish + qty;
        }
        QMap<QString, double> made;
        for (const auto &[dish, qty] : ofKots.asKeyValueRange())
            made[dish.first] += qty;
        return made;
    }
    static qsizetype cancelled(const QStringList &slips, const QString &dish)
    {
        // The line break ends the name, so "guest 1" isn't found in a slip for "guest 12".
        return std::ranges::count_if(slips, [&dish](const QString &slip) { return slip.contains("CANCELLED") && slip.contains(">> " + dish + '\n'); });
    }
};

// By paper, and with a waiter who tells the kitchen what a sentence asks him to, and nothing else.
struct KitchenWaiter : KitchenPaper {
    // A print job that lookAfter() is to be called for, at the till that made it, once
    // printsWithin has gone by since at.
    struct Job {
        BillingTill *by;
        QString id;
        qint64 at;
    };
    struct News {                            // how much of a dish the kitchen has heard and read of, beyond what it knew already
        double told = 0, read = 0, readLate = 0;

        // Returns how much of what is said is new to the kitchen. A late slip of 2 read earlier
        // leaves readLate at 2, so hearing of 2 now returns 0. A question is also settled by
        // ordinary slips in read; a plain order to tell is not, so telling what was already read
        // counts twice and the test fails.
        double hear(double qty, bool isQuestion)
        {
            for (double *known : {&readLate, isQuestion ? &read : &readLate})        // "Perhaps told already": now somebody does
                if (*known >= qty) {
                    *known -= qty;
                    return 0;
                }
            told += qty;
            return qty;
        }
        // The other way round: after 2 were told, a slip marked as late for 2 returns 0 and uses
        // up what was told. A slip without that mark counts in full even if the kitchen had heard
        // of it, as a cook would make it again.
        double see(double qty, bool isLate)
        {
            if (isLate && told >= qty) {
                told -= qty;
                return 0;
            }
            (isLate ? readLate : read) += qty;
            return qty;
        }
    };
    struct Dish {
        double qty = 0;                      // that it makes
        // Orders and cancellations have books of their own, so that hearing of 2 ordered can't be
        // taken for having heard of 2 cancelled.
        News sent, takenOff;
    };
    QList<Job> jobs;                         // that are to be looked after
    // Shared by both tills, so a job that later syncs to the other till isn't taken up again
    // there.
    QSet<QString> knownJobs;
    // The sentences name a KOT and a dish but no guest, and this finds the guest's line. The key
    // is enough because no KOT here has more than one tea and one coffee.
    std::map<std::tuple<BillingTill *, qint64, QString>, BillLine> ordered;      // by who sent it, its KOT and its name
    std::map<std::pair<QString, qint64>, Dish> dishes;       // by their guest and KOT

    void SetUp() override
    {
        KitchenPaper::SetUp();
        isToldByWaiter = true;
        for (BillingTill *till : {&counter, &tablet})
            QObject::connect(till->device.get<PrintStations>().get(), &PrintStations::asked, [this, till](auto, const QString &message) { tell(*till, message); });
    }
    // They pay before they have eaten, or don't want any of it.
    void leave(BillingTill &till, const SeenTable &table) override
    {
        const QList<BillLine> lines = table.order.unbilledLines();
        // Paying changes nothing in wanted, as the guests still get their food. Only the cancelled
        // table lowers it, by all its unbilled lines, and then the kitchen needs a slip for each
        // of them.
        if (table.order.printed) {
            const Bill bill = till.bill(table.order.printed->billId).value_or(Bill());
            if (bill.status == BillStatus::Unpaid)
                waitFor(till.billing->settle(till.restaurant, bill, {.payments = {{"cash", bill.total}}}, asha));
        } else if (anyOf(2)) {
            waitFor(till.billing->billTable(till.restaurant, till.menu, table, paid(lines), asha, false));
        } else {
            waitFor(till.orders->change(cafeId, cancelTable, table, std::optional<QString>(), asha));
            for (const BillLine &line : lines)
                wanted[*line.note] -= line.qty;
            for (const KotSlip &slip : leftOutSlips(head(table.id), table.order, kitchenChanges(lines, {})))
                print(till, slip, table.id);
        }
    }
    void sent(BillingTill &till, const KotSlip &slip) override
    {
        for (const BillLine &line : slip.lines)
            ordered[{&till, slip.no, line.name}] = line;
        waiter->hear = [this, &till](const QString &message) { tell(till, message); };
    }
    void printed(BillingTill &till) override
    {
        for (const auto &job : till.device.run([&](Tx &tx) { return boardNow(tx, cafeId, "pj"); }))
            if (const QString id = fromJsonText(job.key()); !knownJobs.contains(id)) {
                // An id is noted whether or not its job has a "p", so a job is judged once, as it
                // stands right after printing.
                knownJobs << id;
                if (membersOf(&job.value()).contains("p"))
                    jobs << Job{&till, id, now};
            }
    }
    void wait() override
    {
        KitchenPaper::wait();
        kitchen << QStringLiteral("%1 s, after %2").arg(now / 1000 % 100'000).arg(deeds.isEmpty() ? QString() : deeds.last());
        // The list is emptied before the loop, so jobs that are still too young can be put back
        // while it runs. The others are handed to lookAfter() once, which may end in tell()
        // through the signal connected in SetUp().
        for (const Job &job : std::exchange(jobs, {}))
            if (now - job.at < printsWithin)
                jobs << job;
            else
                waitFor(job.by->device.get<PrintStations>()->lookAfter(cafeId, job.id));
    }
    void wasRead(const QString &slip) override
    {
        const QString late = QStringLiteral("Perhaps told already");
        static const QRegularExpression quantity("Qty: (\\d+)"), guest(">> (guest \\d+)"), kot("KOT #(\\d+)");
        Dish &dish = dishes[{guest.match(slip).captured(1), kot.match(slip).captured(1).toLongLong()}];
        const bool isOff = slip.contains("CANCELLED");
        const double qty = quantity.match(slip).captured(1).toDouble();
        // Unlike madeFrom(), nothing stops at 0 here: a cancellation may be known before its
        // order, and the amount is below 0 until the order arrives.
        if (!slip.contains("REPRINT") && !slip.contains("CHANGED"))
            dish.qty += isOff ? -dish.takenOff.see(qty, slip.contains(late)) : dish.sent.see(qty, slip.contains(late));
    }
    void tell(BillingTill &till, const QString &message)
    {
        // "Tell the kitchen: 2 Tea of KOT #7." gives some = "2 Tea" and no = 7. "Ask the kitchen
        // whether it knows: KOT #7 without 1 Coffee." is a question about a cancellation. A
        // sentence that names no dish means the whole KOT.
        static const QRegularExpression sentence("(?<how>Tell|Ask) the kitchen(?: whether it knows)?: (?:(?<some>.+) of )?KOT #(?<no>\\d+)(?: without (?<off>.+))?\\."), each("(\\d+) (Tea|Coffee)");
        const auto said = sentence.match(message);
        if (!said.hasMatch())
            return;
        // What has come out by now was read before the waiter speaks. Read later, it would be
        // missing from the books when hear() asks what the kitchen knows.
        readSlips();
        kitchen << message;
        const qint64 no = said.captured("no").toLongLong();
        const bool isOff = said.hasCaptured("off"), isQuestion = said.captured("how") == u"Ask";
        const auto hear = [&](const QString &name, std::optional<double> qty) {
            const auto line = ordered.find({&till, no, name});
            // A whole KOT is tried with both names below, and one that had only tea has no coffee
            // to be told of.
            if (line == ordered.end())
                return;
            Dish &dish = dishes[{*line->second.note, no}];
            const double heard = qty.value_or(line->second.qty);
            dish.qty += isOff ? -dish.takenOff.hear(heard, isQuestion) : dish.sent.hear(heard, isQuestion);
        };
        const QString some = said.captured("off") + said.captured("some");
        for (auto dish = each.globalMatch(some); dish.hasNext();) {
            const auto one = dish.next();
            hear(one.captured(2), one.captured(1).toDouble());
        }
        for (const char *name : {"Tea", "Coffee"})
            if (some.isEmpty())
                hear(name, {});
    }
};

}

// The end of the range is left out, so without EVENINGS the seeds are 1 to 4, and EVENINGS=200
// makes them 1 to 204.
INSTANTIATE_TEST_SUITE_P(Random, KitchenEvening, ::testing::Range(1, 1 + qEnvironmentVariableIntValue("EVENINGS", nullptr) + 4));

TEST_P(KitchenEvening, CooksEachDishOnce)
{
    for (int i = 0; i < 50; ++i)
        doAnything();
    tablet.wire.set(Wire::Whole);
    expectAgreement();
    // Whatever is still queued is cooked now, so that every dish has had its chance; a ticket that
    // isn't ready afterwards would be one the kitchen can't get rid of.
    for (const KitchenTicket &ticket : display())
        cook(ticket);
    expectAgreement();
    for (const KitchenTicket &ticket : display())
        EXPECT_TRUE(ticket.isReady()) << ticket.label.toStdString();
    const QMap<QString, double> charged = this->charged();
    for (const QString &note : wanted)
        EXPECT_EQ(charged.value(note), takenOff.contains(note) ? 0 : 1) << note.toStdString() << ", on bills and tables";
    for (const QString &note : wanted)
        if (takenOff.contains(note))
            EXPECT_LE(cooked.value(note), 1) << note.toStdString();
        else
            EXPECT_EQ(cooked.value(note), 1) << note.toStdString();
    if (HasFailure())
        ADD_FAILURE() << deeds.join(", ").toStdString() << (counter.refused + tablet.refused).join(", ").toStdString();
}

INSTANTIATE_TEST_SUITE_P(Random, KitchenPaper, ::testing::Range(1, 1 + qEnvironmentVariableIntValue("EVENINGS", nullptr) + 4));

TEST_P(KitchenPaper, BringsEachDishOnce)
{
    for (int i = 0; i < 40; ++i) {
        doAnything();
        // Read after each deed, to keep roughly the order in which slips came out. An order and
        // its cancellation may come from different printers, and madeFrom() would give a wrong
        // amount if all of one printer's slips were read first.
        readSlips();
    }
    tablet.wire.set(Wire::Whole);
    isPhoneOffline = false;
    turn(0, true);
    turn(1, true);
    bool isSomeLeft = true;
    // Several rounds are needed, since the waiter may again choose not to print. The |= below
    // calls reprint() for each table even when one has already been found.
    for (int round = 0; round < 30 && isSomeLeft; ++round) {
        letPrint();
        readSlips();
        isSomeLeft = false;
        for (const char *table : {"T0", "T1", "T2", "T3"})
            isSomeLeft |= reprint(counter, table);
    }
    EXPECT_FALSE(isSomeLeft) << "a table says \"Not printed\" for ever";
    expectAgreement();
    readSlips();
    const QStringList ofTea = slipsOf(teas), pass = slipsOf(master);
    const QMap<QString, double> made = madeFrom(kitchen);
    QMap<QString, double> shown;
    for (const KitchenTicket &ticket : counter.device.run([this](Tx &tx) { return ticketsNow(tx, counter.desk(), counter.menu); }))
        for (const BillLine &line : ticket.linesAt(LineStatus::Queued))
            shown[*line.note] += line.qty;
    for (const auto &[note, qty] : wanted.asKeyValueRange()) {
        EXPECT_EQ(made.value(note), qty) << note.toStdString() << ", by paper";
        EXPECT_EQ(shown.value(note), qty) << note.toStdString() << ", on the display";
        if (cancelled(ofTea, note))
            EXPECT_EQ(cancelled(pass, note), cancelled(ofTea, note)) << note.toStdString() << ", on the pass";
    }
    if (HasFailure())
        ADD_FAILURE() << deeds.join(", ").toStdString() << '\n' << kitchen.join("\n------\n").toStdString() << (counter.refused + tablet.refused).join(", ").toStdString();
}

INSTANTIATE_TEST_SUITE_P(Random, KitchenWaiter, ::testing::Range(1, 1 + qEnvironmentVariableIntValue("EVENINGS", nullptr) + 4));

TEST_P(KitchenWaiter, TellsTheKitchenWhatItDoesNotRead)
{
    for (int i = 0; i < 40; ++i)
        doAnything();
    tablet.wire.set(Wire::Whole);
    isPhoneOffline = false;
    turn(0, true);
    turn(1, true);
    // Each round lets 1 to 31 seconds pass, so that jobs still held back in wait() can grow old
    // enough to be looked after, while the printers, now on, bring out what was stuck.
    for (int round = 0; round < 10; ++round) {
        letPrint();
        wait();
    }
    EXPECT_TRUE(hasPrinted(counter) && hasPrinted(tablet));
    readSlips();
    QMap<QString, double> made;
    // One guest's dish may be spread over several KOTs, some of them below 0 for a time, so only
    // the sum is compared with what is wanted.
    for (const auto &[dish, now] : dishes)
        made[dish.first] += now.qty;
    for (const auto &[note, qty] : wanted.asKeyValueRange())
        EXPECT_EQ(made.value(note), qty) << note.toStdString();
    if (HasFailure())
        ADD_FAILURE() << deeds.join(", ").toStdString() << '\n' << kitchen.join("\n------\n").toStdString() << (counter.refused + tablet.refused).join(", ").toStdString();
}
