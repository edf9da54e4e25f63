/*
 * Keeps one open bill in step with its customer, the restaurant's settings and what other devices
 * make of it. Changes of the cart pass through setCart, which works out taxes, delivery charge and
 * offers in that order; showCart then adds up the totals and emits changed(). What the person
 * starts runs as a coroutine through attempt or once, which hold the flow alive and turn failures
 * into messages. m_held and m_stored are the state that the cart was begun from, and both takeUp
 * methods need it to tell changes made here from those made elsewhere.
 */
#include "features/selling/bill_flow.h"
#include "core/async/async.h"
#include "core/ids.h"
#include "features/billing/bill_edits.h"
#include "features/data/restaurant_data_repository.h"
#include "features/offers/offer_engine.h"
#include "features/orders/orders_repository.h"
#include "features/orders/shared_carts.h"
#include "features/auth/session_controller.h"
#include "features/hardware/customer_display.h"
#include "features/selling/billing_service.h"
#include "features/orders/number_issuing.h"
#include "features/printing/print_actions.h"
#include "features/selling/restaurant_now.h"
#include "features/selling/saved_bill_slips.h"
#include "features/selling/typed_kots.h"
#include <QGuiApplication>
#include <QScopeGuard>

namespace {

// The bill that exists already: the edited one, or the printed one of a table. A KOT and a new
// counter bill have none, and much of what follows depends on that, such as whether lines are
// taxed anew.
std::optional<Bill> storedAs(const BillMode &mode)
{
    if (const auto *edit = std::get_if<EditBill>(&mode))
        return edit->bill;
    const auto *table = std::get_if<TableBill>(&mode);
    return table ? table->printed : std::nullopt;
}

// The kitchen knows dishes by their ids. What is added to a saved bill has to be no other: neither one that was taken off it before, nor one
// that another table's bill got.
Cart cartOf(const Bill &saved)
{
    Cart cart = Cart::fromBill(saved);
    cart.linePrefix = ShortIds::create();
    return cart;
}

// Starts from the printed bill, if there is one, so that what was agreed on it is kept. Type,
// lines and customer then come from the table, and so does the note unless the order has none.
Cart tableCart(const TableBill &bill, const std::optional<Bill> &printed)
{
    const RunOrder &order = bill.table.order;
    Cart cart = printed ? Cart::fromBill(*printed) : Cart();
    cart.type = OrderType::DineIn;
    cart.lines = bill.lines.value_or(linesToBill(order, printed));
    cart.note = order.note ? order.note : cart.note;
    return cart.withCustomer(order.customer);
}

// A saved cart goes before one that is handed over in start.cart; with neither, the bill begins
// empty.
Cart firstCart(const BillStart &start)
{
    if (const auto *edit = std::get_if<EditBill>(&start.mode))
        return cartOf(edit->bill);
    if (const auto *kot = std::get_if<TableKot>(&start.mode))
        return {.type = kot->takeaway ? OrderType::Takeaway : OrderType::DineIn};
    if (const auto *table = std::get_if<TableBill>(&start.mode))
        return tableCart(*table, table->printed);
    return start.held ? start.held->cart : start.cart.value_or(Cart());
}

// Ids decide only if both have one. A customer with an id and one typed without it are the same if
// name and phone both match.
bool isSamePerson(const BillCustomer &one, const BillCustomer &other)
{
    return one.id.isEmpty() || other.id.isEmpty() ? one.name == other.name && one.phone == other.phone : one.id == other.id;
}

}

BillOnScreen BillFlow::open(Providers &providers, BillFlowHost &host, Restaurant restaurant, BillStart start)
{
    // Has to happen before the flow is made: its mode is const, and m_stored is copied from it.
    if (auto *edit = std::get_if<EditBill>(&start.mode))
        edit->bill = markedForKitchen(edit->bill, providers.get<Clock>()->seconds());
    const std::shared_ptr<BillFlow> flow(new BillFlow(providers, host, std::move(restaurant), std::move(start)));
    // Not part of the constructor, as it starts coroutines that call shared_from_this(), which
    // throws until a shared pointer owns the flow.
    flow->init();
    return {flow.get(), LeaveBill{flow}};
}

// The raw pointer is ignored, since the shared pointer in here is the owner. Closing doesn't
// destroy the flow: actions under way hold their own pointer to it and finish first.
void LeaveBill::operator()(BillFlow *) const
{
    flow->close();
}

// The initializers lean on the order in which the members are declared: firstDelivery() reads the
// settings from m_now, and storedAs() reads m_mode. The restaurant is moved into m_now, so from
// there on it is asked for there.
BillFlow::BillFlow(Providers &providers, BillFlowHost &host, Restaurant restaurant, BillStart start)
    : m_host(&host), m_mode(start.mode), m_ownDeliveryUi(start.ownDeliveryUi), m_now(*new RestaurantNow(providers, std::move(restaurant), this)),
      m_clock(*providers.get<Clock>()), m_database(providers.get<SessionDatabase>()), m_billing(providers.get<BillingService>()),
      m_orders(providers.get<OrdersRepository>()), m_data(providers.get<RestaurantDataRepository>()),
      m_heldCarts(providers.get<HeldCartsStore>()), m_prints(providers.get<PrintActions>()), m_printing(providers.get<PrintService>()),
      m_display(providers.get<CustomerDisplay>()), m_cart(firstCart(start)), m_delivery(firstDelivery(start)), m_stored(storedAs(m_mode))
{
    if (m_stored)
        m_offers = CartOffers(*m_stored);
    if (start.held) {
        m_held = start.held;
        m_savedCarts = heldCartsProvider(providers, m_now.restaurant());
        m_kitchen = start.held->kitchen;
        m_kots = start.held->kots;
    }
    if (m_delivery.webOrderId)
        m_offers.keepAsQuoted(m_cart);
    const auto session = providers.get<SessionController>();
    connect(session.get(), &SessionController::ending, this, [this] { launch("Keeping the cart", keepForLater()); });
    connect(session.get(), &SessionController::mayEnd, this, [this] { launch("Keeping the cart", keepWhileAway()); });
    connect(session.get(), &SessionController::stayed, this, [this] { launch("Taking the cart back", backFromAway()); });
}

const Restaurant &BillFlow::restaurant() const
{
    return m_now.restaurant();
}

DeliveryDraft BillFlow::firstDelivery(const BillStart &start) const
{
    if (const auto &draft = start.held ? start.held->delivery : start.delivery)
        return *draft;
    return {.pay = DeliveryDraft::defaultPay(DeliverySettings::of(restaurant()))};
}

HeldCart BillFlow::heldCart() const
{
    // A saved cart that had no delivery details and got none here is put aside without them.
    // Otherwise the default draft would be stored with it, and merely opening it would look like a
    // change.
    const bool isLookedAt = m_held && !m_held->delivery && m_held->cart.type == m_cart.type && m_delivery == firstDelivery() && deliveryChargeOn(m_cart.adjusts) == 0;
    const bool isOurs = (ownDelivery() && !isLookedAt) || m_delivery.webOrderId;     // also where its guest fetches it
    return {.id = heldId(), .cart = m_cart, .kitchen = m_kitchen, .kots = m_kots, .delivery = isOurs ? std::optional(m_delivery) : std::nullopt};
}

void BillFlow::init()
{
    connect(&m_now, &RestaurantNow::changed, this, &BillFlow::followRestaurant);
    connect(&m_now, &RestaurantNow::customersCame, this, [this] { setCart(m_cart); });   // who is on a saved cart may have one
    setCart(m_cart);
    if (is<CounterBill>())
        launch("Series letter", takeSeriesLetter());
    if (m_savedCarts)
        connect(m_savedCarts.get(), &LiveBase::changed, this, [this] { launch("Following a saved cart", followHeldCart()); });
    if (const auto *application = qobject_cast<QGuiApplication *>(QCoreApplication::instance()))
        connect(application, &QGuiApplication::applicationStateChanged, this, &BillFlow::followAttention);
}

// closed() comes first, because disconnect() without arguments cuts off whoever listens to this
// object's signals. Without a host, say() does nothing and host() throws, so an action that still
// runs ends quietly where it needs the screen.
void BillFlow::close()
{
    emit closed();
    m_host = nullptr;
    disconnect();
    m_display->paymentCancelled();
    m_display->leave(m_shownToGuest);
}

BillFlowHost &BillFlow::host() const
{
    if (!m_host)
        throw ScreenGone();
    return *m_host;
}

void BillFlow::say(BillToast kind, const QString &text) const
{
    if (m_host)
        m_host->toast(kind, text);
}

void BillFlow::saySaved(const QString &text, const Bill &bill) const
{
    if (m_host)
        m_host->saved(text, bill);
}

// The end of the session and a screen that has gone are no news to the person and pass without a
// word. After a refusal the orders are synced at once.
void BillFlow::show(const std::exception_ptr &failure)
{
    try {
        std::rethrow_exception(failure);
    } catch (const SessionOver &) {
    } catch (const ScreenGone &) {
    } catch (const ValidationException &refusal) {   // another device may know more
        say(BillToast::Error, refusal.message);
        m_orders->syncSoon(restaurant().id, 0);
    } catch (...) {
        say(BillToast::Error, messageOf(failure));
    }
}

// The pointer to itself keeps the flow alive while the action waits, even if the screen closes. A
// failure gives an empty Result, so callers read it as false or nothing. The arguments are taken
// by value, as references could dangle once the coroutine is suspended.
template <class Result, class... Parameters>
Task<Result> BillFlow::attempt(Task<Result> (BillFlow::*action)(Parameters...), std::type_identity_t<Parameters>... arguments)
{
    const auto self = shared_from_this();
    try {
        co_return co_await (this->*action)(std::move(arguments)...);
    } catch (...) {
        show(std::current_exception());
    }
    co_return Result();
}

template <class Result, class... Parameters>
Task<Result> BillFlow::once(Task<Result> (BillFlow::*action)(Parameters...), std::type_identity_t<Parameters>... arguments)
{
    const auto self = shared_from_this();
    // exchange gives the former value: the first call finds false and goes on, a second one finds
    // true and returns an empty Result. The guard is made only after this check, or the refused
    // call would release the flag of the one that is running.
    if (std::exchange(m_isActing, true))
        co_return Result();
    const auto done = qScopeGuard([this] {
        m_isActing = false;
        m_display->paymentCancelled();       // if the bill isn't saved
    });
    co_return co_await attempt(action, std::move(arguments)...);
}

[[clang::coro_wrapper]] Task<bool> BillFlow::addDish(Dish dish, std::optional<double> weighed)
{
    return attempt(&BillFlow::addDishNow, std::move(dish), weighed);
}

// Goes through attempt, not once: it is called from the open payment dialog, while the action that
// opened it still holds the flag, and would be refused.
[[clang::coro_wrapper]] Task<std::optional<Customer>> BillFlow::pickCreditCustomer()
{
    return attempt(&BillFlow::pickCustomer, QStringLiteral("Udhar for"));
}

[[clang::coro_wrapper]] Task<> BillFlow::quickDish(std::optional<QString> categoryId)
{
    return once(&BillFlow::quickDishNow, std::move(categoryId));
}

[[clang::coro_wrapper]] Task<> BillFlow::pickType(OrderType type, bool fromCounter)
{
    return once(&BillFlow::pickTypeNow, type, fromCounter);
}

[[clang::coro_wrapper]] Task<> BillFlow::save()
{
    return once(&BillFlow::saveNow);
}

[[clang::coro_wrapper]] Task<> BillFlow::secondary()
{
    return once(&BillFlow::secondaryNow);
}

[[clang::coro_wrapper]] Task<> BillFlow::sendToKitchen(bool confirm)
{
    return once(&BillFlow::sendToKitchenNow, confirm);
}

[[clang::coro_wrapper]] Task<> BillFlow::saveForLater()
{
    return once(&BillFlow::saveForLaterNow);
}

[[clang::coro_wrapper]] Task<> BillFlow::clearCart()
{
    return once(&BillFlow::clearCartNow);
}

// While another action runs this gives false, so the screen stays open until that one is through.
[[clang::coro_wrapper]] Task<bool> BillFlow::confirmLeave()
{
    return once(&BillFlow::confirmLeaveNow);
}

// As the restaurant has set it up by now.
BillPlatform BillFlow::withTermsNow(const BillPlatform &app) const
{
    const auto platforms = platformsOf(restaurant());
    const auto now = std::ranges::find(platforms, app.id, &DeliveryPlatform::id);
    // An app that is no longer set up keeps the terms that are on the bill. Otherwise the present
    // terms are taken, with the order number carried over, as the settings don't have it.
    return now == platforms.end() ? app : now->onBill().withOrderNo(app.orderNo);
}

// What isn't printed yet is taxed as its dish is now. Its price stays as it was ordered; a tax that came with another price stays with it.
static QList<BillLine> taxedNow(const Cart &cart, const Menu &menu, const Restaurant &restaurant)
{
    QList<BillLine> lines = cart.lines;
    for (BillLine &line : lines)
        if (const Dish *dish = menu.dishes.find(line.dishId)) {
            const BillLine now = lineForDish(*dish, restaurant, {.optionIds = line.optionIds});
            const qint64 price = cart.platform ? cart.platform->markUp(now.price) : now.price;
            // A line ordered at 100 whose dish still costs 100 gets the dish's present tax. If the
            // dish costs 120 by now, the line keeps both its 100 and its old tax.
            if (price == line.price || dish->priceAtBilling)         // the latter's is typed, and says nothing about the menu
                std::tie(line.taxRate, line.taxInclusive) = std::tie(now.taxRate, now.taxInclusive);
        }
    return lines;
}

// An app's guest gets none of the restaurant's offers. Those that the bill was sold with are back once it is no app's order after all.
static Cart withOffersOf(const Bill &sold, Cart cart)
{
    const auto isOffer = [](const BillAdjust &adjust) { return adjust.source == AdjustSource::Offer; };
    cart.adjusts.removeIf(isOffer);
    // Each offer goes back to the place that it had on the sold bill, from the first to the last,
    // so that the places of later ones still fit. Offers that were taken off by hand stay off, and
    // a bill that becomes an app's order gets none back.
    for (qsizetype i = 0; i < sold.adjusts.size(); ++i)
        if (isOffer(sold.adjusts[i]) && (!cart.platform || sold.platform) && !cart.takenOff.contains(sold.adjusts[i].id.value_or(QString())))
            cart = cart.insertAdjust(i, sold.adjusts[i]);
    return cart;
}

// Changed offers hold from the next change of the cart, but where our riders go may be known only now, and what the customer is called.
// What is typed of an app's order keeps the prices that its guest saw there.
void BillFlow::followRestaurant()
{
    // An empty cart takes the app's new terms as a whole. With dishes on it only a missing account
    // is filled in, since other terms would no longer fit the prices that the lines have.
    if (auto &app = m_cart.platform; app && is<CounterBill>() && !m_stored) {
        const BillPlatform now = withTermsNow(*app);
        if (m_cart.isEmpty())
            app = now;
        else if (app->accountId.isEmpty())
            app->accountId = now.accountId;
    }
    const bool isTaxedAnew = !m_stored && taxedNow(m_cart, m_now.menu(), restaurant()) != m_cart.lines;
    if (ownDelivery() || customerNow() != m_cart.customer || isTaxedAnew)
        setCart(m_cart);
    else
        showCart();
}

// Until the new cart is moved into m_cart, that still holds the old one, and the steps before
// compare the two: customer, type and app. A new step that needs both has to stand before that
// assignment.
void BillFlow::setCart(Cart cart)
{
    if (!m_stored)
        cart.lines = taxedNow(cart, m_now.menu(), restaurant());
    const auto &before = m_cart.customer;
    // Applies as well when the customer is taken off. An address typed before any customer was
    // picked stays, and so does that of a web order.
    if (before && !m_delivery.webOrderId && !(cart.customer && isSamePerson(*before, *cart.customer)))
        m_delivery.pin = {}, m_delivery.address = {};        // it was where that one lives
    const auto isOurs = [](const Cart &order) { return order.type == OrderType::Delivery && !order.platform; };
    const bool isTakenOff = cart.takenOff.contains(*deliveryChargeAdjust(0).id);
    // Only for an edited bill: it goes back to the charge that was agreed when it was sold, not to
    // one worked out anew. If the person took the charge off, it stays off.
    if (edited() && isOurs(m_cart) != isOurs(cart))                // whoever fetches it, or has an app bring it, pays none of our riders
        cart.adjusts = withDeliveryCharge(cart.adjusts, isOurs(cart) && !isTakenOff ? deliveryChargeAgreed(*edited()) : 0);
    if (edited() && m_cart.platform.has_value() != cart.platform.has_value())
        cart = withOffersOf(*edited(), std::move(cart));
    m_cart = std::move(cart);
    m_cart.customer = customerNow();
    m_payCodeShown = m_payCodeShown && !m_cart.isEmpty();
    const QDateTime printedAt = m_stored ? QDateTime::fromSecsSinceEpoch(m_stored->createdAt) : m_clock.now();      // guests who stay past midnight keep that day's offers
    if (ownDelivery())
        m_cart = m_deliveryCharge.follow(m_cart, DeliverySettings::of(restaurant()), drop().pin, m_delivery.charge);
    else
        m_cart = m_deliveryCharge.withdraw(m_cart);
    if (is<CounterBill>() || is<TableBill>())                      // last, as they stand last: a saved cart that is only looked at stays as it is
        m_cart = m_offers.follow(m_cart, m_now.offers(), offerCustomer(), printedAt.date());
    // An edited bill doesn't go through m_offers above. Its deals are worked out against the bill
    // as it was stored and the lines that it has now.
    if (edited())
        m_cart.adjusts = withEarnedDeals(m_cart.adjusts, m_now.offers(), *edited(), m_cart.lines);
    showCart();
}

Task<> BillFlow::followHeldCart()
{
    const auto self = shared_from_this();
    // Asked before and after the wait, as an action may have begun or the screen closed in
    // between. The id is compared too, because the bill may go on with another saved cart by then.
    const auto isOpen = [this] { return m_held && m_host && !m_isActing && !m_busy; };
    const std::optional<HeldCart> now = isOpen() ? co_await heldCartNow() : std::nullopt;
    if (now && isOpen() && now->id == m_held->id && !now->isAs(*m_held))
        say(BillToast::Info, takeUp(*now));
}

// What others have made of the saved cart that is open here, and what was changed here. Gives a sentence on the former.
QString BillFlow::takeUp(const HeldCart &changed)
{
    HeldCart own = heldCart();
    own.cart = m_cart.withoutPlatform();
    // Merges three states: theirs, the one that both began from, and ours. The app, the tip and
    // the prefix for new line ids are put back afterwards from the cart that is open here. If the
    // merge gives no readable cart, this one is cleared.
    const auto merged = HeldCart::fromJson(mergedCart(changed.toJson(), m_held->toJson(), own.toJson()).cart);
    Cart cart = merged ? merged->cart : m_cart.cleared();
    if (m_cart.platform)
        cart = cart.withPlatform(m_cart.platform);
    cart.tip = m_cart.tip;
    cart.linePrefix = m_cart.linePrefix;
    if (merged && merged->delivery)
        m_delivery = *merged->delivery;
    // Has to be worked out before m_held is replaced, as it compares with the old state. From then
    // on the changed cart is the base for the next merge.
    const QString news = linesChangedElsewhere(m_held->cart.lines, changed.cart.lines);
    m_held = changed;
    m_kitchen = changed.kitchen;
    m_kots = changed.kots;
    if (m_table && !m_kitchen.isEmpty()) {   // which would cook it for the table again
        m_table.reset();
        cart = cart.withType(OrderType::Billing);
    }
    // setCart drops the address when the customer changes. With the new one in place beforehand it
    // sees no change, and the address that came along survives.
    m_cart.customer = cart.customer;         // with whom their address has come
    m_deliveryCharge = {};                   // what the cart has of it was decided there
    setCart(std::move(cart));
    return news.isEmpty() ? QStringLiteral("This cart was changed on another device") : news;
}

// The bill as it is stored by now, and what was added to it here.
void BillFlow::takeUp(const Bill &stored)
{
    const Bill changed = is<EditBill>() ? markedForKitchen(stored, m_clock.seconds()) : stored;
    const auto *table = std::get_if<TableBill>(&m_mode);
    // A customer that was changed on the stored bill wins; else the one picked here stays. If the
    // bill had A and still has A while B was picked here, B is kept.
    Cart cart = table ? tableCart(*table, changed).withCustomer(changed.customer != m_stored->customer ? changed.customer : m_cart.customer) : cartOf(changed);
    // Compares with the old m_stored, so this must run before that is replaced. Lines with a KOT
    // number are skipped: they aren't additions that were typed here.
    for (const BillLine &line : linesBeyond(m_cart.lines, m_stored->lines))
        if (line.kotNo == 0)
            cart = cart.addPriced(line);
    m_stored = changed;
    m_offers = CartOffers(changed);
    setCart(std::move(cart));
}

void BillFlow::showCart()
{
    // A stored bill is added up with its own rounding, so that changing the setting doesn't alter
    // the total of a bill that is already printed.
    const Rounding rounding = m_stored ? roundingOf(*m_stored, m_now.billing().rounding) : m_now.billing().rounding;
    m_totals = computeTotals(m_cart.lines, m_table ? QList<BillAdjust>() : m_cart.adjusts, rounding);   // a table gets the lines alone
    showGuest();
    emit changed();
}

// What they read changes with their bill alone: another one may be paid just now.
void BillFlow::showGuest()
{
    if (!m_display->isOn() || !(is<CounterBill>() || is<TableBill>()))
        return;
    const std::optional<BillTip> tip = tipOnCart();
    const DisplayState now = DisplayState::cart(m_cart.lines, restaurant().name, m_now.symbol(), tip ? tip->amount : 0, m_totals);
    // exchange remembers the new state in the same step, and an unchanged one isn't sent again.
    // showGuestAgain() and close() rely on what is remembered here.
    if (now != std::exchange(m_shownToGuest, now))
        m_display->cart(now);
}

void BillFlow::showGuestAgain()
{
    if (!m_shownToGuest.lines.isEmpty() && m_display->isOn())
        m_display->cart(m_shownToGuest);
}

void BillFlow::setBusy(bool busy)
{
    m_busy = busy;
    emit changed();
    if (busy)
        return;
    // Lines that came while the bill was being saved are added now, to whatever cart is open by
    // then. The list is emptied first and m_busy is false already, so add() doesn't meet them as
    // still waiting. Saving calls this from its destructor, thus also after a failed save.
    for (const auto &[line, typed] : std::exchange(m_waiting, {}))
        add(line, typed);
}

void BillFlow::finish(bool home)
{
    if (!is<CounterBill>())
        startNext({});                       // nothing to save again, however fast Enter is pressed until the screen has closed
    // Throws if the screen has gone, so it has to come last: the cart above is emptied in either
    // case.
    host().done(home);
}

QString BillFlow::title() const
{
    if (const auto *kot = std::get_if<TableKot>(&m_mode))
        return (kot->takeaway ? QStringLiteral("Takeaway · ") : QStringLiteral("New KOT · ")) + kot->title;
    if (const auto *bill = std::get_if<TableBill>(&m_mode))
        return (bill->split ? QStringLiteral("Split bill · ") : QStringLiteral("Bill · ")) + bill->table.name;
    if (const auto *edited = std::get_if<EditBill>(&m_mode))
        return "Edit " + edited->bill.number;
    return m_stored ? "Bill " + m_stored->number : QStringLiteral("New bill");
}

QString BillFlow::saveLabel() const
{
    if (const auto *kot = std::get_if<TableKot>(&m_mode))
        return kot->takeaway ? QStringLiteral("Send takeaway") : QStringLiteral("Send KOT");
    if (const auto *bill = std::get_if<TableBill>(&m_mode))
        return bill->split ? QStringLiteral("Save") : QStringLiteral("Settle");
    if (is<EditBill>())
        return QStringLiteral("Save changes");
    if (m_table)
        return QStringLiteral("Send KOT");
    return ownDelivery() ? QStringLiteral("Save delivery") : QStringLiteral("Save");
}

std::optional<QString> BillFlow::secondaryLabel() const
{
    const auto printLabel = [](bool again) { return again ? QStringLiteral("Reprint bill") : QStringLiteral("Print bill"); };
    if (const auto *kot = std::get_if<TableKot>(&m_mode))
        return kot->takeaway ? std::nullopt : std::optional(QStringLiteral("Save for later"));
    if (const auto *bill = std::get_if<TableBill>(&m_mode))
        return bill->split ? std::nullopt : std::optional(printLabel(bill->table.order.isBilled()));
    if (is<EditBill>() || m_table || ownDelivery())
        return std::nullopt;
    return printLabel(m_stored.has_value());
}

// While the person is elsewhere the till may be closed or lose its power: the cart is kept among the saved ones.
void BillFlow::followAttention(Qt::ApplicationState state)
{
    if (state == Qt::ApplicationActive)
        launch("Taking the cart back", backFromAway());
    else
        launch("Keeping the cart", keepWhileAway());
}

static TypedKot typedFor(const TableKot &kot, const Cart &cart)
{
    return {.tableId = kot.tableId, .guests = kot.guests, .lines = cart.lines, .note = cart.note.value_or(QString())};
}

Task<> BillFlow::keepWhileAway()
{
    const auto self = shared_from_this();
    if (m_cart.isEmpty() || m_busy || !m_host)
        co_return;
    const auto *kot = std::get_if<TableKot>(&m_mode);
    // Bills that are stored already need no keeping, and the bill of a table has its lines from
    // the order there. What is left are new counter bills and KOTs being typed.
    if ((!is<CounterBill>() && !kot) || m_stored)
        co_return;
    // The id stays the same until the person is back, so going away repeatedly doesn't pile up
    // copies of one cart.
    if (m_awayId.isEmpty())
        m_awayId = newHeldId();
    if (kot) {
        const auto keep = [typed = typedFor(*kot, m_cart), place = restaurant().id, id = m_awayId](Tx &tx) { keepTyped(tx, place, id, typed); };
        co_return co_await m_database->transaction(keep);
    }
    const std::optional<HeldCart> kept = co_await m_heldCarts->keepOpen(HeldPlace::of(restaurant()), heldCart(), m_held, m_awayId);
    // If it was kept under the id of the saved cart that is open, that is now the state to compare
    // with. A copy under m_awayId leaves m_held as it was.
    if (kept && kept->id == heldId())
        m_held = kept;
}

// What is typed for a table is handed to hold() together with the id it was kept under, which is
// given up here. If nothing is typed any more, or the bill is being saved, the kept copy is
// removed instead.
Task<> BillFlow::keepForLater()
{
    const auto self = shared_from_this();
    const auto *kot = std::get_if<TableKot>(&m_mode);
    if (!kot)
        co_await keepWhileAway();
    else if (!m_cart.isEmpty() && !m_busy)
        co_await m_billing->hold(restaurant(), typedFor(*kot, m_cart), m_now.actor(), std::exchange(m_awayId, {}));
    else
        co_await backFromAway();
}

// The id is cleared before the wait, so a second call in the meantime finds nothing to do and
// can't remove a copy that is kept later under a new id.
Task<> BillFlow::backFromAway()
{
    const auto self = shared_from_this();
    if (m_awayId.isEmpty())
        co_return;
    if (is<TableKot>())
        co_await m_database->transaction([place = restaurant().id, id = std::exchange(m_awayId, {})](Tx &tx) { forgetTyped(tx, place, id); });
    else
        co_await m_heldCarts->remove(HeldPlace::of(restaurant()).onThisDevice(), std::exchange(m_awayId, {}));
}

Task<> BillFlow::takeSeriesLetter()
{
    const auto self = shared_from_this();
    const std::optional<QString> letter = co_await m_database->transaction([id = restaurant().id](Tx &tx) { return seriesLetter(tx, id); });
    // The letter comes after a wait, in which dishes may have been added. Their ids were made with
    // the former prefix, so a new cart that isn't empty any more keeps that one.
    if (letter && (m_cart.isEmpty() || m_held))
        m_cart.linePrefix = *letter;         // others may add to the same saved cart: no two dishes on it have one id
}

#include "moc_bill_flow.cpp"
