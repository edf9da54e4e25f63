/*
 * Plays a restaurant's month on two tills, the counter and a tablet, that share one cloud. The
 * constructor sets up menu, settings, people and accounts; after that at() moves the clock, and
 * short calls such as sell, edit or spend run the same services and commands as the app. Bills are
 * remembered under a name in m_bills, so later steps can refer to them. Many steps read from the
 * counter's database, so what the tablet did has to be synced first. Pages, workbooks, Tally files
 * and printed slips are all turned into plain text, which a test can compare line by line.
 */
#include "journeys/december.h"
#include "cloud/store/online_payments.h"
#include "cloud/store/people.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "core/sheets/read_xlsx.h"
#include "core/sheets/zip_file.h"
#include "features/auth/sync_controller.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/day/shifts.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_accounts.h"
#include "features/inventory/stock_commands.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "features/money/payment_gateway.h"
#include "features/orders/bill_documents.h"
#include "features/printing/printer_store.h"
#include "features/purchases/purchase_commands.h"
#include "features/selling/billing_service.h"
#include "features/staff/perms.h"
#include "support/books.h"
#include "support/printer/printed_slip.h"
#include "support/tally_books.h"
#include <QQmlComponent>
#include <QRegularExpression>
#include <QSignalSpy>
#include <QTest>

namespace {

// Both the menu in the cloud and the lines of a bill are made from this table, so their prices and
// taxes cannot drift apart. The dishes differ on purpose: tax on top, no tax at all, and for the
// kulfi tax within the price, where 118 is 100 plus 18 %. The biryani is linked to stock.
const Dish dishes[] = {
    {.id = "thali", .name = "Thali", .categoryId = "MEALS", .price = 200 * rupee, .tax = DishTax{.rate = 5}},
    {.id = "dosa", .name = "Dosa", .categoryId = "MEALS", .price = 100 * rupee, .tax = DishTax{.rate = 5}},
    {.id = "biryani", .name = "Biryani", .categoryId = "MEALS", .price = 300 * rupee, .tax = DishTax{.rate = 5}, .links = {{"BASMATI", 0.5}}},
    {.id = "lassi", .name = "Lassi", .categoryId = "DRINKS", .price = 60 * rupee},
    {.id = "kulfi", .name = "Kulfi", .categoryId = "SWEETS", .hsn = "2105", .price = 118 * rupee, .tax = DishTax{.rate = 18, .inclusive = true}},
};

// The category keys have to match the categoryId of the dishes, and each dish is filed under its
// own id.
JsonObject menuJson()
{
    JsonObject listed;
    for (const Dish &dish : dishes)
        listed[dish.id.toStdString()] = dish.toJson();
    return {{"c", {{"MEALS", {{"n", "Meals"}}}, {"DRINKS", {{"n", "Drinks"}}}, {"SWEETS", {{"n", "Sweets"}}}}}, {"d", std::move(listed)}};
}

JsonObject settings()
{
    // The two apps have different terms, and GST is switched from its default for just one of
    // them. Their accountId has to match the accounts that the constructor creates.
    const DeliveryPlatform apps[] = {{.id = "swiggy", .name = "Swiggy", .terms = {.commission = 20, .gateway = 2, .tds = 1}, .accountId = "SWIGGY"},
                                     {.id = "zomato", .name = "Zomato", .terms = {.commission = 10, .platformPaysGst = false}, .accountId = "ZOMATO"}};
    JsonObject settings{{"dy.cl", 1}, {"dl.on", 1}, {"ly.on", 1}, {"ly.mr", 20}, {"ly.wo", 1}, {"ly.wb", 10}};      // who tops up their wallet gets 10 % more
    // Each app gets a setting of its own, stored as a string of JSON and not as a nested object.
    for (const DeliveryPlatform &app : apps)
        settings[DeliveryPlatform::key(app.id).toStdString()] = jsonText(app.toJsonString());
    return settings;
}

// "2 thali, lassi"
QList<BillLine> lines(const QString &text)
{
    QList<BillLine> lines;
    for (const QString &part : text.split(", ")) {
        // The last word is the dish id, so "2 thali" finds "thali", and "lassi" without a number
        // counts as one. The id has to be in the table: the result of the search is used
        // unchecked.
        const Dish &dish = *std::ranges::find(dishes, part.section(' ', -1), &Dish::id);
        // The dish id also serves as the line id. A dish therefore keeps its line when a bill is
        // edited, but should appear only once in a text.
        lines << BillLine{.id = dish.id, .dishId = dish.id, .name = dish.name, .qty = part.contains(' ') ? part.section(' ', 0, 0).toDouble() : 1, .price = dish.price,
                          .taxRate = dish.tax.value_or(DishTax()).rate, .taxInclusive = dish.tax && dish.tax->inclusive};
    }
    return lines;
}

// "cash 400, dcard 356"
Payments paid(const QString &text)
{
    Payments payments;
    // "cash 400" becomes a payment by "cash" of 400 rupees; the amounts are whole rupees. An empty
    // text gives no payments at all, which sell() takes as paying later.
    for (const QString &part : text.split(", ", Qt::SkipEmptyParts))
        payments << Payment{part.section(' ', 0, 0), part.section(' ', 1).toLongLong() * rupee};
    return payments;
}

// Flattens whatever a page offers, lists, groups or single values, into lines of text. A group
// titled "Drawer" with a row labelled "Cash" and the value "₹400" gives "Drawer / Cash: ₹400".
// Inner groups replace the title of the outer one, and empty values leave no line.
void addRows(Rows &rows, const QVariant &value, const QString &title = {})
{
    const QVariantMap row = value.toMap();
    if (value.typeId() == QMetaType::QVariantList) {
        for (const QVariant &each : value.toList())
            addRows(rows, each, title);
    } else if (row.contains("rows")) {
        // The rows go before the sum, so a total stands below what it adds up.
        for (const char *part : {"rows", "sum"})
            if (row.contains(part))
                addRows(rows, row[part], row["title"].toString() + " / ");
    } else if (!row.isEmpty()) {
        // Small print, if there is some, follows the value in brackets.
        const QString below = row["caption"].toString() + row["detail"].toString();
        rows.push_back((title + row["label"].toString() + row["text"].toString() + ": " + row["value"].toString() + (below.isEmpty() ? QString() : " (" + below + ')')).toStdString());
    } else if (!value.toString().isEmpty()) {
        rows.push_back(value.toString().toStdString());
    }
}

// The lines come in the order in which the properties are named. A property that the page does not
// have adds nothing, so a misspelt name shows up as missing lines.
Rows rowsOf(const QObject *page, std::initializer_list<const char *> properties)
{
    Rows rows;
    for (const char *property : properties)
        addRows(rows, page->property(property));
    return rows;
}

}

// One string with line breaks, because gtest then prints a line by line difference when two of
// them do not match.
std::string December::text(const Rows &rows)
{
    std::string text;
    for (const std::string &row : rows)
        text += row + '\n';
    return text;
}

// Pages fill in their values bit by bit, so this waits up to 30 seconds for the expected lines.
// The result of the wait is dropped on purpose: the comparison after it fails with the lines that
// were really there.
void December::expectOn(const std::unique_ptr<QObject> &page, std::initializer_list<const char *> properties, const Rows &expected)
{
    (void)QTest::qWaitFor([&] { return rowsOf(page.get(), properties) == expected; }, 30000);
    EXPECT_EQ(text(rowsOf(page.get(), properties)), text(expected)) << page->metaObject()->className();
}

// Sheets are counted from 1. The wanted sheet is packed alone into a new archive under the name of
// the first one, so the table reader can be used for any of them. A sheet that does not exist
// gives no rows.
Rows December::sheetOf(const QByteArray &workbook, int sheet)
{
    const auto part = ZipArchive(workbook).part(QStringLiteral("xl/worksheets/sheet%1.xml").arg(sheet), 1 << 24);
    Rows rows;
    for (const QStringList &row : part ? readXlsxTable(zipOf({{"xl/worksheets/sheet1.xml", part->readAll()}})) : QList<QStringList>())
        rows.push_back(row.join('|').toStdString());
    return rows;
}

// Adds up each ledger over the vouchers. "Cash -105.00" is split at its last space, so ledger
// names may contain spaces; without its point the amount is -10500 paise. It is subtracted, so
// debits, which Tally writes as negative, come out positive. This relies on two decimals. The map
// sorts the rows by ledger name.
Rows December::ledgersIn(const QByteArray &tallyXml)
{
    QMap<QString, qint64> sums;
    for (const BookedVoucher &voucher : readTally(tallyXml).vouchers)
        for (const QString &entry : voucher.entries)     // "Cash -105.00"
            sums[entry.section(' ', 0, -2)] -= entry.section(' ', -1).remove('.').toLongLong();
    Rows rows;
    for (const auto &[ledger, paise] : sums.asKeyValueRange())
        rows.push_back((ledger + ": " + paiseText(paise)).toStdString());
    return rows;
}

// The order counts: the cloud gets menu, settings and staff before a till signs in, so both tills
// find them there. The accounts follow through the counter's own commands.
December::December()
{
    // The evening before the month begins, so the preparations are dated before the first of
    // December.
    counter.stopClock(QDateTime(QDate(2026, 11, 30), QTime(22, 0)));
    counter.cloud.store.transaction([this](Tx &tx) {
        putDoc(tx, id, "menu", "menu", writeJson(menuJson()), {.v = 2});
        cloud::changeSettings(tx, id, {{.id = "december", .at = 1, .patch = settings()}});
        sagar = {cloud::addPerson(tx, {.id = {}, .fullName = "Sagar Kamble"}), "Sagar Kamble"};
        cloud::addStaff(tx, id, sagar.id, "delivery");
        // The tablet signs in as this manager, who gets every permission so that no step is
        // refused there.
        cloud::addStaff(tx, id, counter.demo.managerId, "manager", Perms::keys());
    });
    counter.signIn();
    tablet.signIn(counter.demo.managerId);
    // The menu as the counter received it, kept for sell() and edit().
    m_menu = read(counter, [this](Tx &tx) { return Menu::fromJson(storedMenu(tx, id)); });
    waitFor(get<PrinterStore>(counter)->save(id, {{.id = "P1", .name = "Counter", .address = m_paper.address()}}));
    // The ids are the names in capitals, "SWIGGY" for instance, which is how the settings and the
    // gateway refer to them.
    for (const char *name : {"Swiggy", "Zomato", "Razorpay"})
        change(counter, saveAccount, MoneyAccount{.id = QString(name).toUpper(), .name = name}, 0);
    change(counter, saveCustomer, Customer{.id = "RAVI", .name = "Ravi"}, 0);
    change(counter, saveCustomer, Customer{.id = "MEERA", .name = "Meera"}, 0);
    change(counter, saveCustomer, Customer{.id = "ACME", .name = "Acme Traders", .gstin = "29AAACA1234A1Z5"}, 0);        // in Karnataka, as the next one
    change(counter, saveSupplier, Supplier{.id = "MYSORE", .name = "Mysore Spices", .gstin = "29AAACM1234A1Z5"}, 0);
    change(counter, saveItem, InventoryItem{.id = "BASMATI", .name = "Basmati", .unit = "kg", .cost = 60 * rupee}, 100.0);
    change(counter, ensureRiderAccounts, restaurant(counter), QList<Actor>{sagar});
    // The gateway names the RAZORPAY account, so that account is sent off first.
    sync();
    waitFor(saveGateway(counter.till().providers, id, {.provider = "razorpay", .keyId = "rzp_test_1", .secret = "s3cret-7f2a", .websiteName = "WEBSTAGING", .accountId = "RAZORPAY"}));
}

// Month 1 is January 2027, and the other months belong to 2026. The sync lets both tills catch up
// before the next step.
void December::at(int day, const char *time, int month)
{
    counter.stopClock(QDateTime(QDate(month == 1 ? 2027 : 2026, month, day), QTime::fromString(time, "HH:mm")));
    sync();
}

// The counter goes first, so what the tablet sends in the first round reaches it only in the
// second. One round would leave the counter behind.
void December::sync()
{
    for (int round = 0; round < 2; ++round)
        for (DemoTill *till : {&counter, &tablet})
            waitFor(get<SyncController>(*till)->syncNow());
}

// Lines and payments come from the texts and replace those in content; type, charges and customer
// are kept as given. Without payments the bill is saved to be paid later.
void December::sell(DemoTill &till, const char *name, const char *dishes, const char *payments, BillContent content, SaveOptions options)
{
    content.lines = lines(dishes);
    content.payments = paid(payments);
    options.payLater = content.payments.isEmpty();
    m_bills[name] = waitFor(get<BillingService>(till)->save(restaurant(till), m_menu, content, buyer(till).actor, options));
}

// The copy in m_bills is as old as the sale. This reads the bill as it stands after later edits
// and payments, from the counter's database, so a bill made on the tablet has to be synced before.
Bill December::now(const char *name)
{
    return read(counter, [&](Tx &tx) { return storedBill(tx, id, m_bills[name].id).value(); });
}

void December::settle(DemoTill &till, const char *name, const char *payments)
{
    waitFor(get<BillingService>(till)->settle(restaurant(till), now(name), {.payments = paid(payments)}, buyer(till).actor));
}

// The texts replace all lines and payments, so name the unchanged dishes too. Charges, type and
// tip are carried over from the bill, but the customer is not: leaving it out takes the customer
// off.
void December::edit(DemoTill &till, const char *name, const char *dishes, const QString &payments, const std::optional<BillCustomer> &customer)
{
    const Bill before = now(name);
    const BillContent content{.lines = lines(dishes), .adjusts = before.adjusts, .type = before.type, .customer = customer, .payments = paid(payments), .tip = before.tip};
    waitFor(get<BillingService>(till)->edit(restaurant(till), m_menu, before, content, buyer(till).actor));
}

void December::cancel(DemoTill &till, const char *name, const char *why)
{
    waitFor(get<BillingService>(till)->cancel(restaurant(till), now(name), {}, buyer(till).actor, why));
}

// The first sync makes sure that the cloud knows the bill, the second brings the payment back to
// the tills. In between the payment is begun, confirmed and applied in one transaction.
void December::payOnline(const char *name)
{
    sync();
    counter.cloud.store.transaction([&](Tx &tx) {
        const QString payment = cloud::beginOnlinePay(tx, id, *cloud::gatewayOf(tx, id), m_bills[name], "t");
        cloud::confirmOnlinePay(tx, id, payment, "upi");
        cloud::applyOnlinePay(tx, cloud::restaurantOf(tx, counter.demo.ownerId, id).value(), payment);
    });
    sync();
}

void December::deliver(const char *name, const char *dishes, const QList<BillAdjust> &charges)
{
    // The delivery is made from the bill and its time, so it is passed as a function for the
    // moment when there is a bill.
    const auto delivery = [this](const Bill &bill) { return Delivery::forBill(bill, {.rider = sagar}, {}, bill.createdAt); };
    sell(counter, name, dishes, "", {.adjusts = charges, .type = OrderType::Delivery}, {.delivery = delivery});
}

// The whole total goes into the rider's own account. It is the total at the time of the sale, so a
// later edit is not counted.
void December::payAtTheDoor(const char *name)
{
    change(counter, payDelivery, m_bills[name].id, DoorPayment{{{pocket(), m_bills[name].total}}});
}

// The account was made by ensureRiderAccounts and its id is not fixed here, so it is found through
// the rider.
QString December::pocket()
{
    return read(counter, [this](Tx &tx) { return riderAccountOf(allRecords<MoneyAccount>(tx, id), sagar.id).value().id; });
}

// The name becomes the id, by which expense() finds it again, so use each name once. Time and
// business day come from the same clock.
void December::spend(const char *name, const char *category, qint64 rupees, const char *account, const std::optional<Actor> &tipsOf)
{
    const Clock &clock = *get<Clock>(counter);
    change(counter, addExpense, Expense{.id = name, .category = category, .amount = rupees * rupee, .accountId = account, .paidAt = clock.milliseconds(),
                                        .day = int(businessDay(clock.now(), 240)), .tipStaff = tipsOf});
}

Expense December::expense(const char *name)
{
    return read(counter, [&](Tx &tx) { return expenseWith(tx, id, name).value(); });
}

// The line is one kilo at 60 rupees whatever the bill says; the amount and tax are given
// separately. The key is made from the supplier alone, so two receipts from one supplier share it.
void December::receive(const char *supplier, const char *billNo, qint64 rupees, qint64 tax, const char *paidFrom)
{
    const Purchase purchase{.key = QString("buy-") + supplier, .supplierId = supplier, .lines = {{.itemId = "BASMATI", .qty = 1, .unitCost = 60 * rupee, .name = "Basmati", .unit = "kg"}},
                            .billNo = billNo, .amount = rupees * rupee, .tax = tax * rupee};
    change(counter, receivePurchase, buyer(counter), Receipt{.purchase = purchase, .paidFrom = paidFrom});
}

void December::startShift(DemoTill &till, const char *name, qint64 rupees)
{
    // The colons are needed: without them the name would mean this method and not the command.
    const Shift shift = change(till, ::startShift, int(businessDay(get<Clock>(till)->now(), 240)), Biller{"b", name, {}, {}}, rupees * rupee);
    m_onShift[&till] = {shift.id, name};
}

// Takes the till's shift off the list and ends it through the real page. Only the counter prints.
void December::endShift(DemoTill &till)
{
    const auto [shift, name] = m_onShift.take(&till);
    const auto end = page(till, QStringLiteral("EndShiftController { prints: %1; shiftId: \"%2\" }").arg(&till == &counter ? "true" : "false", shift));
    EXPECT_TRUE(QTest::qWaitFor([&] { return !end->property("heading").toString().isEmpty(); }, 30000));
    // Read before the shift is ended, once the heading shows that the page is loaded. Tests find
    // the lines under the biller's name.
    shifts[name] = rowsOf(end.get(), {"sales", "payments", "tips", "drawer", "expected"});
    // The spy has to listen before end is called. Its wait counts only signals that arrive while
    // it is waiting.
    QSignalSpy ended(end.get(), SIGNAL(finished()));
    QMetaObject::invokeMethod(end.get(), "end");
    EXPECT_TRUE(ended.wait(30000));
}

// Builds a piece of QML in the till's own engine. The restaurant is handed over as an initial
// property, so it is there before the object is completed. The caller owns the result and must let
// go of it before the till goes.
std::unique_ptr<QObject> December::page(DemoTill &till, const QString &qml)
{
    QQmlComponent component(&till.till().engine);
    component.setData(("import Tillora.Pages\n" + qml).toUtf8(), {});
    std::unique_ptr<QObject> made(component.createWithInitialProperties({{"restaurantId", id}}));
    EXPECT_TRUE(made) << component.errorString().toStdString();
    return made;
}

QByteArray December::fileOf(DemoTill &till, ReportKind kind, ReportFormat format)
{
    // The range is written as year, month and day in one number and covers the whole of December.
    const ExportWish wish{.restaurant = restaurant(till), .range = {20261201, 20261231}, .kind = kind, .format = format};
    return waitFor(get<ReportExporter>(till)->make(wish, [](int, int) { return true; })).value().bytes;
}

// The last slip as one line of text. A rule of 48 dashes becomes "|" and runs of spaces and line
// breaks shrink to one space, so "Total 400", a rule and "Thank you" read "Total 400 | Thank you".
// It waits for the printer first, or the last job might be an earlier one.
std::string December::printed()
{
    EXPECT_TRUE(QTest::qWaitFor([this] { return !m_paper.isBusy(); }, 30000));
    static const QRegularExpression rule(QStringLiteral("-{48}"));
    return printedSlip(m_paper.jobs().back(), 80).text.replace(rule, QStringLiteral("|")).simplified().toStdString();
}
