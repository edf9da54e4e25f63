/*
 * Runs the page on which bills are made: one BillFlow is open at a time, and the menu, the cart
 * pane and the stored data are connected to it. start() finds the signed-in restaurant and opens
 * the first bill; startNext() and giveWay() call open() again for a later one, on the same page
 * and menu. m_flow is null until open() has run, so what QML may read earlier tests it first. Work
 * that waits for an answer is a coroutine with a QPointer to the page, tested after the wait
 * because the page may be gone by then.
 */
#include "pages/counter/counter_controller.h"
#include "core/minutes.h"
#include "core/widgets/qml_type.h"
#include "features/desktop/desktop_shell.h"
#include "features/auth/session_controller.h"
#include "features/orders/bill_documents.h"
#include "features/printing/printer_store.h"
#include "features/selling/bill_flow.h"
#include "features/selling/table_bills.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "pages/dialogs/dialogs.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/shell/user_interface.h"
#include "pages/tables/kot_values.h"
#include "core/money/money.h"
#include <QGuiApplication>
#include <QStyleHints>
#include <algorithm>

// Once is enough, however many bills are opened.
struct ToldOfMenu {
    static constexpr bool endsWithSession = true;
    QString leftOut;
};

CounterController::CounterController(QObject *parent) : PageController(parent), m_cart(*this)
{
    // Starting a running QTimer begins its interval anew, so a burst of changes ends in one
    // tidyUp(), 50 ms after the last of them.
    m_pause.setSingleShot(true);
    m_pause.setInterval(50);
    connect(&m_pause, &QTimer::timeout, this, &CounterController::tidyUp);
    connect(&m_menu, &CounterMenu::turned, &m_pause, qOverload<>(&QTimer::start));
    m_secondTap.setSingleShot(true);
    connect(&m_secondTap, &QTimer::timeout, &m_menu, [this] { m_menu.find({}); });
    connect(&m_menu, &CounterMenu::turned, &m_secondTap, &QTimer::stop);     // they look for something else
}

void CounterController::start()
{
    const SignedIn *signedIn = providers().get<SessionController>()->whoIsSignedIn();
    // This points into the session's account. open() takes the restaurant by value, so the bill
    // doesn't depend on the pointer.
    const Restaurant *restaurant = signedIn ? signedIn->account.restaurantById(m_restaurantId) : nullptr;
    if (!restaurant)
        return;   // the session ends, and the page with it
    // Connected before the menu opens, so that its first change isn't missed, and queued, so that
    // the toast waits until the menu is done with its own work.
    connect(&m_menu, &CounterMenu::changed, this, &CounterController::tellLeftOut, Qt::QueuedConnection);
    connect(providers().get<Minutes>().get(), &Minutes::wasSet, &m_pause, qOverload<>(&QTimer::start));
    m_menu.open(providers(), m_restaurantId);
    m_hardware = hardwareSettingsProvider(providers());
    m_printers = printersProvider(providers(), m_restaurantId);
    // hasDrawer is read again on changed(), so a printer set up meanwhile shows its drawer. The
    // hardware settings need no such signal: they are read at each scan.
    connect(m_printers.get(), &LiveBase::changed, this, &CounterController::changed);
    // A variant that holds no BillStart gives a default one here, which is a new counter bill.
    open(*restaurant, m_start.value<BillStart>());
    // Connected once, though bills come and go: the lambda looks m_flow up when the app quits, and
    // so keeps the bill that is open then.
    connect(providers().get<DesktopShell>().get(), &DesktopShell::quitting, this, [this] { ::launch("Keeping the cart", m_flow->keepForLater()); });
}

void CounterController::open(Restaurant restaurant, BillStart start)
{
    start.ownDeliveryUi = providers().get<UserInterface>()->isTouch();       // the desktop has no fields for our own riders
    m_flow = BillFlow::open(providers(), *this, restaurant, std::move(start));
    connect(m_flow.get(), &BillFlow::changed, this, [this] { m_menu.showBill(*m_flow); });
    connect(m_flow.get(), &BillFlow::changed, &m_pause, qOverload<>(&QTimer::start));
    connect(m_flow.get(), &BillFlow::changed, this, &CounterController::followPrinted);
    // The connections above report later changes only. The state a bill opens with is passed on by
    // hand, here and with followPrinted() below.
    m_menu.showBill(*m_flow);
    m_cart.open(providers(), m_flow->shared_from_this());
    followSavedCarts(restaurant);
    followPrinted();
    // The tables are followed from the first table bill on. Without the test for m_tables a second
    // one would connect again, and each change would be told twice.
    if (m_flow->is<TableBill>() && !m_tables) {
        m_tables = tablesProvider(providers(), m_restaurantId);
        connect(m_tables.get(), &LiveBase::changed, this, &CounterController::changed);
    }
    m_pause.start();
    emit opened();
    emit changed();
}

// While nobody waits for it, and not between a key and what it does. The till may have been on since yesterday.
void CounterController::tidyUp()
{
    ::launch("Saved carts", providers().get<HeldCartsStore>()->prune(HeldPlace::of(m_flow->restaurant())));
}

void CounterController::tellLeftOut()
{
    const QString text = m_menu.leftOutText();
    // The new text is stored even when it is empty. "A" is shown once and stays quiet when
    // repeated, but after an empty text "A" is shown again.
    if (std::exchange(providers().get<ToldOfMenu>()->leftOut, text) != text && !text.isEmpty())
        showToast(this, text, ToastKind::Warning);
}

void CounterController::followSavedCarts(const Restaurant &restaurant)
{
    // Null for somebody who can't bill, which makes savedCarts() answer -1.
    const auto carts = restaurant.canBill() ? heldCartsProvider(providers(), restaurant) : nullptr;
    if (carts == m_heldCarts)
        return;
    // Others may share the old list and keep it alive, so letting go of the pointer alone wouldn't
    // end its signals.
    if (m_heldCarts)
        m_heldCarts->disconnect(this);
    m_heldCarts = carts;
    if (carts)
        connect(carts.get(), &LiveBase::changed, this, &CounterController::changed);
}

void CounterController::followPrinted()
{
    const QString id = m_flow->printedId();
    // This runs at every change of the bill, but only a new id gets past here. The exchange has
    // stored it by then.
    if (id == std::exchange(m_printedId, id))
        return;
    if (m_printed)
        m_printed->disconnect(this);
    m_printed = id.isEmpty() ? nullptr : billProvider(providers(), m_restaurantId, id);
    if (m_printed)
        connect(m_printed.get(), &LiveBase::changed, this, [this] { ::launch("The open bill", giveWay(this)); });
}

void CounterController::comeBack()
{
    if (!m_flow)
        return;
    m_flow->showGuestAgain();
    ::launch("The open bill", giveWay(this));
}

// A printed bill that was paid or cancelled elsewhere is nobody's any more: what is typed next is for another guest.
Task<> CounterController::giveWay(QPointer<CounterController> page)
{
    // Holds the bill while we wait, since the page may drop it for another one.
    const auto flow = page->m_flow->shared_from_this();
    // The page is tested before its m_flow is read. If startNext() has opened another bill during
    // the wait, that one must not be replaced.
    if (!co_await flow->wasSettledElsewhere() || !page || page->m_flow.get() != flow.get())
        co_return;
    page->m_menu.reset();
    page->open(flow->restaurant(), {});
}

void CounterController::startNext()
{
    // The menu is reset before open() shows it the new bill. The arguments below are made from the
    // old bill before open() replaces it; platform and type are cleared, so that a delivery order
    // isn't followed by another.
    m_menu.reset();
    // What a scanner has added while the last bill was saved is on the next one.
    open(m_flow->restaurant(), {.cart = m_flow->cart().withPlatform(std::nullopt).withType(OrderType::Billing)});
}

bool CounterController::isCartFirst() const
{
    return m_flow && (m_flow->is<TableBill>() || m_flow->is<EditBill>());
}

QString CounterController::unsavedWork() const
{
    return m_flow ? m_flow->unsavedChanges() : QString();
}

int CounterController::savedCarts() const
{
    if (!m_heldCarts || !m_flow || !m_flow->is<CounterBill>())
        return -1;
    // With three saved carts, one of them open here, the answer is 2. Zero means there are no
    // others, and differs from -1.
    const auto isOther = [this](const HeldCart &held) { return held.id != m_flow->heldId(); };
    return int(std::ranges::count_if(m_heldCarts->valueOr({}), isOther));
}

QVariantMap CounterController::kots() const
{
    const auto *bill = m_flow ? std::get_if<TableBill>(&m_flow->mode()) : nullptr;
    if (!bill)
        return {};
    const RunOrder &asOpened = bill->table.order;
    // The table may have new guests by now. If order 12 was opened and the table runs 13, or none,
    // the KOTs of 12 are shown as they were at opening; only the same number takes the live order.
    const RunOrder *now = m_tables && m_tables->isReady() ? orderAt(bill->table.id, m_tables->valueOr({})) : nullptr;
    return billedKots(now && now->no == asOpened.no ? *now : asOpened, bill->lines, currencySymbol(m_flow->restaurant().currencyCode()));
}

void CounterController::addDish(int row)
{
    if (const Dish *dish = m_menu.dishAt(row))
        launch(add(*dish));
}

// Who wants two of a dish taps it twice: until then no other one takes the place of a dish that was found.
void CounterController::tapDish(int row)
{
    const Dish *dish = m_menu.dishAt(row);
    if (!dish)
        return;
    // The page and dish are parameters, not captures: a coroutine keeps its parameters, while a
    // lambda's captures go with the lambda at the first wait. A second tap starts the timer anew,
    // and the search is cleared only when it runs out.
    const auto add = [](QPointer<CounterController> page, Dish dish) -> Task<> {
        if (co_await page->m_flow->addDish(std::move(dish)) && page)
            page->m_secondTap.start(QGuiApplication::styleHints()->mouseDoubleClickInterval());
    };
    launch(add(this, *dish));
}

Task<> CounterController::add(Dish dish)
{
    const QPointer<CounterController> page(this);
    // A dish that wasn't added, such as when its question was closed, leaves the search as it was.
    if (co_await m_flow->addDish(std::move(dish)) && page)
        m_menu.find({});
}

void CounterController::removeDish(int row)
{
    if (const Dish *dish = m_menu.dishAt(row))
        m_flow->clearDish(*dish);
}

void CounterController::beginAs(int type)
{
    launch(m_flow->pickType(OrderType(type), true));
}

void CounterController::quickDish()
{
    launch(m_flow->quickDish(m_menu.category()));
}

void CounterController::save()
{
    // Enter may be hit twice: while the first save is busy, the second does nothing.
    if (!m_flow->cart().isEmpty() && !m_flow->busy())
        launch(m_flow->save());
}

void CounterController::saveByEnter()
{
    if (m_menu.searching() && m_menu.shown().isEmpty())
        showToast(this, "No dish is called “" + m_menu.search().trimmed() + "”", ToastKind::Warning);
    else
        save();
}

void CounterController::doSecondary()
{
    launch(m_flow->secondary());
}

void CounterController::printBill()
{
    if (m_flow->secondaryLabel() && !m_flow->is<TableKot>())
        doSecondary();
}

void CounterController::sendKot()
{
    // Where saving already sends the KOT, it goes through save() and its checks for an empty or
    // busy bill.
    if (sendsKot(*m_flow))
        save();
    else if (m_flow->canSendToKitchen())
        launch(m_flow->sendToKitchen());
}

void CounterController::openSavedCarts()
{
    // Old carts are pruned shortly after, without holding up the question.
    m_pause.start();
    launch(resumeSavedCart());
}

Task<> CounterController::resumeSavedCart()
{
    const QPointer<CounterController> page(this);
    const std::optional<HeldCart> held = co_await askHeldCart(this, m_flow->restaurant(), m_flow->heldId());
    // No cart means that the person chose none, and the open bill stays as it is.
    if (!held || !page)
        co_return;
    // A saved cart that is open here goes back first. It would be among the saved ones and here, and be billed twice.
    const bool instead = !m_flow->heldId().isEmpty();
    if (instead && !(co_await m_flow->confirmLeave() && page))
        co_return;
    m_menu.find({});                         // what was searched for is not what the guest after this one wants
    emit resumed(QVariant::fromValue(BillStart{.held = held}), instead);
}

void CounterController::leave()
{
    launch(leaveIfAllowed());
}

Task<> CounterController::leaveIfAllowed()
{
    const QPointer<CounterController> page(this);
    const bool mayLeave = co_await m_flow->confirmLeave();
    // One of the two signals follows while the page exists, so whoever asked to leave also learns
    // of a refusal.
    if (page)
        emit (mayLeave ? page->left() : page->stayed());
}

TILLORA_QML_TYPE("Tillora.Pages", CounterController)
#include "moc_counter_controller.cpp"
