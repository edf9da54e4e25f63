/*
 * Prepares bills for the counter page from the restaurant behind a given page. A Writer takes the
 * restaurant and its menu from the page's providers and makes lines and carts; the functions in
 * the bills map turn these into a BillStart, which start() returns as a QVariant. Some functions
 * also write to the database or the menu and wait for it, so the order in which a test calls them
 * matters.
 */
#include "support/screens/bills_to_open.h"
#include "app/till.h"
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/db/docs.h"
#include "core/env.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/data/operations.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/delivery.h"
#include "features/menu/menu_patch.h"
#include "features/orders/bill_documents.h"
#include "features/selling/bill_flow.h"
#include "features/selling/held_carts.h"
#include "features/settings/settings_repository.h"
#include "features/tables/running_tables.h"
#include "moc_bills_to_open.cpp"
#include "pages/counter/counter_controller.h"
#include <QCryptographicHash>
#include <QDir>
#include <QStandardPaths>
#include <QTest>
#include <QtQml/qqml.h>

namespace {

class Writer {
public:
    // Someone must be signed in, with an active restaurant. The wait is here because line() looks
    // dishes up in the menu without waiting itself.
    explicit Writer(const QObject *page) : m_providers(providersOf(page))
    {
        const SignedIn *signedIn = m_providers.get<SessionController>()->whoIsSignedIn();
        restaurant = signedIn->activeRestaurant();
        m_menu = menuProvider(m_providers, restaurant.id);
        (void)QTest::qWaitFor([this] { return m_menu->isReady(); });
    }

    // The name must be on the menu exactly as written, since the found dish is used without a
    // check. It also becomes the line's id: ids stay the same from run to run, and two lines of
    // one dish share theirs.
    BillLine line(const QString &name, double qty = 1, const QString &size = {}, qint64 kotNo = 0, const std::optional<QString> &note = {}) const
    {
        const auto &dishes = m_menu->value().dishes;
        const auto dish = std::ranges::find(dishes, name, &Dish::name);
        BillLine line = lineForDish(*dish, restaurant, {.optionIds = size.isEmpty() ? QStringList() : QStringList{size}, .qty = qty});
        line.id = name;
        line.kotNo = kotNo;
        line.note = note;
        return line;
    }

    Cart lunch() const
    {
        return {.type = OrderType::Takeaway,
                .lines = {line("Paneer Butter Masala", 2, "FULL", 0, "Less spicy"), line("Dal Makhani", 1, "HALF"), line("Butter Naan", 3)},
                .adjusts = {{.source = AdjustSource::Discount, .percent = true, .value = 10, .name = "Happy hour"}},
                .customer = BillCustomer{"CUS029", "Rahul Sharma", "9000000129"}};
    }

    // From now on guests pay with points, and Rahul has some.
    void giveWithPoints() const
    {
        // Points are switched on before the guest gets them. CUS029 is the customer on the cart of
        // lunch(), so the 340 points belong to the guest of that bill.
        waitFor(m_providers.get<SettingsRepository>()->change(restaurant.id, {{"ly.on", 1}}));
        const auto give = [id = restaurant.id](Tx &tx) { putDoc(tx, id, "loy", "CUS029", R"({"p":340,"v":12,"n":1})"); };
        waitFor(m_providers.get<SessionDatabase>()->transaction(give));
        const auto points = loyaltyProvider(m_providers, restaurant.id);
        (void)QTest::qWaitFor([&] { return points->valueOr({}).value("CUS029").points == 340; });
    }

    // Guests at T2, who have ordered twice.
    RunOrder seatGuests() const
    {
        // Queues one KOT. Its number goes into the command, and the callers give the same number
        // to the lines as their kotNo, so change both together.
        const auto send = [this](qint64 no, QList<BillLine> lines) {
            JsonArray items;
            for (const BillLine &line : lines)
                items.push_back(line.toJson());
            const auto order = [=, id = restaurant.id](Tx &tx) {
                queueTableCommand(tx, id, "TBT2", {{"op", "kot"}, {"no", no}, {"items", items}}, {"U1", "Vikram Patil"});
            };
            waitFor(m_providers.get<SessionDatabase>()->transaction(order));
        };
        send(11, {line("Masala Papad", 2, {}, 11), line("Fresh Lime Soda", 2, {}, 11)});
        send(12, {line("Chicken Biryani", 2, "FULL", 12)});
        const auto tables = tablesProvider(m_providers, restaurant.id);
        RunOrder order;
        (void)QTest::qWaitFor([&] {
            // One KOT isn't enough: the wait goes on until T2 has both. The order is copied out
            // here, and if time runs out first, it stays as it was constructed.
            const TableStates states = tables->valueOr({});
            const auto state = states.constFind("TBT2");
            if (state == states.constEnd() || std::get<RunningTable>(*state).order.kots.size() < 2)
                return false;
            order = std::get<RunningTable>(*state).order;
            return true;
        });
        return order;
    }

    Restaurant restaurant;

private:
    Providers &m_providers;
    std::shared_ptr<Live<Menu>> m_menu;
};

BillStart points(const Writer &write)
{
    write.giveWithPoints();
    return {.cart = write.lunch()};
}

BillStart longOne(const Writer &write)
{
    Cart cart;
    // The size is read before the line is added, so quantities go 1, 2, 3 and begin again: Onion
    // Pakoda gets 3, Chilli Paneer 1.
    for (const char *dish : {"Veg Manchurian", "Gobi 65", "Onion Pakoda", "Chilli Paneer", "Chicken 65", "Surmai Tikka", "Idli Sambar", "Medu Vada", "Masala Chai"})
        cart.lines << write.line(dish, cart.lines.size() % 3 + 1);
    return {.cart = cart};
}

BillStart sent(const Writer &write)
{
    // These two lines, with KOT number 14, go into both the cart and `kitchen`; the two added
    // below are in the cart alone and keep number 0.
    const QList<BillLine> kitchen{write.line("Tandoori Chicken", 2, "FULL", 14), write.line("Masala Papad", 1, {}, 14)};
    Cart cart{.lines = kitchen};
    cart.lines << write.line("Garlic Naan", 4) << write.line("Surmai Tikka", 12);
    return {.held = HeldCart{.id = "H1", .at = 1, .cart = cart, .kitchen = kitchen}};
}

BillStart delivery(const Writer &write)
{
    Cart cart = write.lunch();
    cart.type = OrderType::Delivery;
    cart.customer.reset();
    cart.note = "PO 4471 of Sharma Textiles";
    cart.adjusts << BillAdjust{.source = AdjustSource::Charge, .value = 4000, .name = "Packing"};
    return {.cart = cart};
}

BillStart tableBill(const Writer &write)
{
    return {.mode = TableBill{.table = {"TBT2", "T2", write.seatGuests()}}};
}

// Just the table's id and title go into the start. The guests are seated for what that writes: T2
// then has a running order.
BillStart tableKot(const Writer &write)
{
    (void)write.seatGuests();
    return {.mode = TableKot{.tableId = "TBT2", .title = "T2"}};
}

BillStart edited(const Writer &write)
{
    const Cart cart = write.lunch();
    return {.mode = EditBill{{.id = "B1", .number = "SR-A/0042", .seriesLetter = "A", .type = cart.type, .lines = cart.lines, .adjusts = cart.adjusts,
                              .customer = cart.customer}}};
}

// Its guest has paid by UPI.
BillStart paid(const Writer &write)
{
    const Cart cart = write.lunch();
    // Payment and total come from one computation over the bill's own lines and discount, so they
    // agree whatever the dishes cost.
    const qint64 total = computeTotals(cart.lines, cart.adjusts).total;
    return {.mode = EditBill{{.id = "B1", .number = "SR-A/0042", .seriesLetter = "A", .type = cart.type, .lines = cart.lines, .adjusts = cart.adjusts,
                              .payments = {{"UPIGPA", total}}, .customer = cart.customer, .total = total}}};
}

// The keys are what callers pass as `bill`. A new bill needs an entry here; at() throws
// std::out_of_range for an unknown name.
const std::map<QString, BillStart (*)(const Writer &)> bills{
    {"lunch", [](const Writer &write) { return BillStart{.cart = write.lunch()}; }}, {"points", points},
    {"long", longOne}, {"sent", sent}, {"delivery", delivery}, {"table bill", tableBill}, {"table KOT", tableKot}, {"edited", edited}, {"paid", paid}};

}

QVariant BillsToOpen::start(const QObject *page, const QString &bill) const
{
    return QVariant::fromValue(bills.at(bill)(Writer(page)));
}

void BillsToOpen::renameDishes(const QObject *page) const
{
    // The old names must match the menu, as dishes are found by them. Once the menu has the new
    // ones, line() can't find these dishes by the old, so start bills that contain them first.
    static const std::pair<const char *, const char *> names[] = {
        {"Veg Manchurian", "वेज मंचूरियन ड्राई स्पेशल"}, {"Gobi 65", "கோபி மஞ்சூரியன் ஸ்பெஷல்"}, {"Onion Pakoda", "Onion and green chilli pakoda with mint chutney"},
        {"Paneer Butter Masala", "पनीर बटर मसाला (अमृतसरी)"}, {"Dal Makhani", "செட்டிநாடு பருப்பு குழம்பு"}, {"Butter Naan", "बटर नान"}};
    const Writer write(page);
    const auto menu = menuProvider(providersOf(page), write.restaurant.id);
    JsonObject patch;
    for (const auto &[old, now] : names) {
        Dish dish = *std::ranges::find(menu->value().dishes, old, &Dish::name);
        dish.name = now;
        patch[jsonText(MenuKeys::dish(dish.id))] = dish.toJson();
    }
    waitFor(providersOf(page).get<RestaurantDataRepository>()->change(write.restaurant.id, changeMenu, patch));
}

void BillsToOpen::photographDishes(const QObject *page) const
{
    const Writer write(page);
    Providers &providers = providersOf(page);
    const QString kept = QStandardPaths::writableLocation(QStandardPaths::CacheLocation) + "/photos/";   // as if they had been fetched
    QDir().mkpath(kept);
    JsonObject patch;
    const auto menu = menuProvider(providers, write.restaurant.id);
    // The index rises for skipped dishes too, so those at 0, 3, 6 and so on get a photo.
    for (int i = 0; const Dish &old : menu->value().dishes) {
        if (i++ % 3 != 0)
            continue;
        Dish dish = old;
        dish.image = "photo" + dish.id;
        // The file's name is the SHA-1 of the encoded address, in hex. Address, hash and folder
        // must agree with those of the program's photo cache, or the picture isn't found there.
        const QByteArray address = QUrl(providers.get<Env>()->photo(*dish.image)).toEncoded();
        QFile::copy(SHOTS "../dish.jpg", kept + QCryptographicHash::hash(address, QCryptographicHash::Sha1).toHex());
        patch[jsonText(MenuKeys::dish(dish.id))] = dish.toJson();
    }
    waitFor(providers.get<RestaurantDataRepository>()->change(write.restaurant.id, changeMenu, patch));
}

void BillsToOpen::sell(const QObject *page) const
{
    const Writer write(page);
    Providers &providers = providersOf(page);
    const QString id = write.restaurant.id;
    const qint64 now = providers.get<Clock>()->seconds();
    const qint64 day = businessDay(providers.get<Clock>()->now(), write.restaurant.dayStartMinutes());
    const std::tuple<OrderType, int, qint64, BillStatus> sales[] = {
        {OrderType::DineIn, 4, 184000, BillStatus::Paid}, {OrderType::Takeaway, 2, 61500, BillStatus::Paid}, {OrderType::Billing, 1, 12000, BillStatus::Paid},
        {OrderType::Delivery, 3, 92100, BillStatus::Unpaid}, {OrderType::DineIn, 5, 246000, BillStatus::Paid}, {OrderType::Billing, 2, 43050, BillStatus::Paid}};
    int number = 41;
    for (const auto &[type, lines, total, status] : sales) {
        // Numbers run from 41 to 46, which sets the bills 700 seconds apart: the first is (48 -
        // 41) * 700 = 4900 seconds old, the last 1400. 41 is padded to SR-041. The lines are
        // copies of one Butter Naan line, and the total comes from the table above, not from them.
        const Bill bill{.id = QStringLiteral("S%1").arg(number), .number = QStringLiteral("SR-%1").arg(number, 3, 10, QChar('0')), .seriesLetter = "A", .seriesNo = number,
                        .type = type, .businessDay = day, .createdAt = now - (48 - number) * 700, .status = status, .lines = QList<BillLine>(lines, write.line("Butter Naan")),
                        .total = total};
        waitFor(providers.get<SessionDatabase>()->transaction([=](Tx &tx) { putBill(tx, id, bill); }));
        ++number;
    }
}

void openBill(Till &till, const QString &place, const BillStart &start)
{
    const QVariantMap properties{{"start", QVariant::fromValue(start)}};
    // The method is found by name at run time, so the number and types of these arguments must fit
    // its declaration.
    QMetaObject::invokeMethod(&till.singleton("Tillora.Windows", "WinShellScope"), "opened", Q_ARG(QString, place),
                              Q_ARG(QString, "WinCounterPage"), Q_ARG(QVariant, QVariant(properties)));
}

// Runs while static objects are initialised, so QML knows the type without a call from the test.
static const int known = qmlRegisterType<BillsToOpen>("Tillora.Gallery", 1, 0, "BillsToOpen");
