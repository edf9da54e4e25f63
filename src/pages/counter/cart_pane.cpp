/*
 * Keeps the cart pane in step with one open bill and turns taps into changes of it. open() takes
 * the flow and listens to it; a tap then edits the flow, or launches a task on the counter that
 * asks something first. Changes come back through the flow's changed signal to show(), which works
 * out the views again and sends a signal for those that differ. The taps read m_flow straight
 * away, so open() has to come before them.
 */
#include "pages/counter/cart_pane.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/selling/cart_notes.h"
#include "pages/counter/cart_delivery.h"
#include "pages/counter/cart_questions.h"
#include "pages/counter/counter_controller.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/security/pin_questions.h"
#include "pages/shell/user_interface.h"

CartPane::CartPane(CounterController &counter) : QObject(&counter), m_counter(counter) {}

void CartPane::open(Providers &providers, std::shared_ptr<BillFlow> flow)
{
    m_flow = std::move(flow);
    m_taxesOpen = false;
    connect(m_flow.get(), &BillFlow::changed, this, &CartPane::show);
    // Made for the first bill and kept for later ones. Connecting it again at each open() would
    // run show() several times for one change.
    if (!m_loyalty) {
        m_loyalty = loyaltyProvider(providers, m_flow->restaurant().id);
        connect(m_loyalty.get(), &LiveBase::changed, this, &CartPane::show);
    }
    m_menu = menuProvider(providers, m_flow->restaurant().id);
    show();
}

CartPoints CartPane::points() const
{
    const auto &customer = m_flow->cart().customer;
    std::optional<qint64> balance;
    // Stays without a value until the board has loaded, so cartPoints() can tell an unknown
    // balance from one of 0.
    if (m_loyalty->isReady())
        balance = m_loyalty->valueOr({}).value(customer ? customer->id : QString()).points;
    return cartPoints(m_flow->cart(), LoyaltySettings::of(m_flow->restaurant()), balance, m_flow->editingPoints());
}

template <class Shown>
void CartPane::set(Shown &shown, Shown now, void (CartPane::*changed)())
{
    // An equal value sends no signal, which spares QML from evaluating its bindings again. The new
    // value is stored before the signal, because the bindings read it through the getter.
    if (shown == now)
        return;
    shown = std::move(now);
    emit (this->*changed)();
}

void CartPane::show()
{
    const CartPoints allowed = points();
    // A cart that shrank may no longer carry the points it uses, so it is corrected before
    // anything is shown. The nested call shows the corrected cart, hence the return. It settles
    // once cartPoints() gives the same adjusts as the cart has. A busy flow is left as it is.
    if (allowed.adjusts != m_flow->cart().adjusts && !m_flow->busy()) {   // fewer points than before the cart changed
        Cart cart = m_flow->cart();
        cart.adjusts = allowed.adjusts;
        m_flow->setCart(std::move(cart));                                 // leads back here
        return;
    }
    const int grown = m_lines.show(*m_flow, m_menu->valueOr(Menu::empty()));
    m_sums.show(sumRows(*m_flow, m_taxesOpen));
    set(m_head, cartHead(*m_flow), &CartPane::headChanged);
    set(m_customer, cartCustomer(*m_flow, allowed), &CartPane::customerChanged);
    set(m_options, cartOptions(*m_flow), &CartPane::optionsChanged);
    set(m_bar, saveBar(*m_flow), &CartPane::barChanged);
    set(m_delivery, cartDelivery(*m_flow), &CartPane::deliveryChanged);
    set(m_sentLines, kitchenLines(*m_flow), &CartPane::sentLinesChanged);
    // Sent last, so that whoever handles it finds the row and the other properties up to date. Row
    // 0 counts; -1 means that nothing grew.
    if (grown >= 0)
        emit grew(grown);
}

void CartPane::edit(const QString &lineId, LineQuestion question)
{
    // An id that is no longer in the cart starts nothing. The question gets its own copy of the
    // line, as the cart may change while it is open.
    if (const BillLine *line = m_flow->cart().line(lineId))
        m_counter.launch(question(this, m_flow, *line));
}

void CartPane::sendToKitchen()
{
    const bool hasNoWords = providersOf(&m_counter).get<UserInterface>()->isTouch();        // there its button is a picture
    m_counter.launch(m_flow->sendToKitchen(hasNoWords));
}

void CartPane::saveForLater()
{
    m_counter.launch(m_flow->saveForLater());
}

void CartPane::clearCart()
{
    m_counter.launch(m_flow->clearCart());
}

void CartPane::pickType(int type)
{
    // The type that the bill already has starts nothing here. pickTable() goes without this check,
    // so it reaches the flow for a dine-in bill too.
    if (OrderType(type) != m_flow->cart().type)
        m_counter.launch(m_flow->pickType(OrderType(type)));
}

void CartPane::pickPlatform(const QString &id)
{
    // Own delivery has an empty id in the choices, and the head has an empty platform when there
    // is none, so tapping the current choice ends here.
    if (id == m_head.platform)
        return;
    // Needs a name of its own: the iterator found below points into this list.
    const auto platforms = platformsOf(m_flow->restaurant());
    const auto picked = std::ranges::find(platforms, id, &DeliveryPlatform::id);
    if (picked == platforms.end()) {
        m_flow->edit(&Cart::withPlatform, std::nullopt);
        return;
    }
    // The edit goes first, because the question about the order number reads the platform from the
    // cart and ends if there is none.
    m_flow->edit(&Cart::withPlatform, picked->onBill());
    editPlatformOrder();
}

void CartPane::pickOwnDelivery()
{
    pickPlatform({});
    // The flow is passed as a parameter rather than captured: the coroutine keeps its parameters
    // while it waits, but captures would go with the lambda at the end of this statement.
    m_counter.launch([](std::shared_ptr<BillFlow> flow) -> Task<> { (void)co_await flow->deliveryCustomer(true); }(m_flow));
}

void CartPane::reachDrop(const QString &way)
{
    m_counter.launch(::reachDrop(this, m_flow, way));
}

void CartPane::pickRider()
{
    m_counter.launch(askCartRider(this, m_flow));
}

void CartPane::pickPay(const QString &code)
{
    // Changes a copy of the whole draft, so that its other fields stay as they were.
    DeliveryDraft draft = m_flow->delivery();
    draft.pay = deliveryPayFromCode(code);
    m_flow->setDelivery(draft);
}

void CartPane::editPlatformOrder()
{
    m_counter.launch(askPlatformOrder(this, m_flow));
}

void CartPane::setUpPlatform(const QString &name)
{
    if (!m_flow->restaurant().canManageSettings()) {
        showToast(this, "Ask the owner to add " + name + QStringLiteral(" in More → Online orders"));
        return;
    }
    // The pane can go away while the PIN is being asked for, so it is checked again before the
    // signal.
    m_counter.launch([](QPointer<CartPane> pane, QString name) -> Task<> {
        if (co_await requirePin(pane, PinAction::Settings) && pane)
            emit pane->settingUp(name);
    }(this, name));
}

void CartPane::usePlatform(const QVariant &platform)
{
    // By the time a platform is set up the bill may be of another type, and then it is left alone,
    // as it is for a value that isn't a platform.
    if (m_flow->cart().type != OrderType::Delivery || !platform.canConvert<DeliveryPlatform>())
        return;
    m_flow->edit(&Cart::withPlatform, platform.value<DeliveryPlatform>().onBill());
    editPlatformOrder();
}

void CartPane::pickTable()
{
    m_counter.launch(m_flow->pickType(OrderType::DineIn));
}

void CartPane::clearTable()
{
    m_flow->clearTable();
}

void CartPane::pickCustomer()
{
    if (m_customer.canPick)
        m_counter.launch(askCartCustomer(this, m_flow));
}

void CartPane::clearCustomer()
{
    m_flow->edit(&Cart::withCustomer, std::nullopt);
}

void CartPane::usePoints()
{
    m_counter.launch(askPoints(this, m_flow, points()));
}

void CartPane::removePoints()
{
    // Taking points off is the same as using 0 of them. The :: picks the free function instead of
    // the method with that name.
    m_flow->setCart(::usePoints(m_flow->cart(), LoyaltySettings::of(m_flow->restaurant()), 0));
}

void CartPane::addOne(const QString &lineId)
{
    const BillLine *line = m_flow->cart().line(lineId);
    // Stock is checked before the unit, so no quantity is asked for a dish that has run out. A
    // line with a unit asks for its quantity, where others just go up by 1.
    if (line && isOutOfStock(*line, m_menu->valueOr(Menu::empty())))
        showToast(this, line->name + " is out of stock");
    else if (line && line->unit)
        editQuantity(lineId);
    else
        m_flow->edit(&Cart::increment, lineId);
}

void CartPane::takeOne(const QString &lineId)
{
    const BillLine *line = m_flow->cart().line(lineId);
    // Comes before the check of the unit: 0.5 of a weighed dish is asked about first, while 2.5 of
    // it goes at once with an undo.
    if (line && line->qty <= 1)
        edit(lineId, askLineRemoval);
    else if (line && line->unit)             // what was weighed goes as a whole
        takeLineOff(this, m_flow, *line);
    else
        m_flow->edit(&Cart::decrement, lineId);
}

void CartPane::editQuantity(const QString &lineId)
{
    edit(lineId, askLineQuantity);
}

void CartPane::editLineNote(const QString &lineId)
{
    edit(lineId, askLineNote);
}

void CartPane::editNote()
{
    m_counter.launch(askCartNote(this, m_flow));
}

void CartPane::removeNote()
{
    m_flow->edit(&Cart::setNote, std::nullopt);
}

void CartPane::addDiscount()
{
    if (m_options.canDiscount)
        m_counter.launch(askCartAdjust(this, m_flow, AdjustSource::Discount));
}

void CartPane::addCharge()
{
    m_counter.launch(askCartAdjust(this, m_flow, AdjustSource::Charge));
}

void CartPane::removeAdjust(int place)
{
    m_counter.launch(askAdjustRemoval(this, m_flow, place));
}

void CartPane::editTip()
{
    m_counter.launch(askCartTip(this, m_flow));
}

void CartPane::removeTip()
{
    // Copied before the edit, since the undo has to put it back. The undo holds the flow weakly,
    // so a notice left on the screen doesn't keep a bill alive.
    const std::optional<CartTip> tip = m_flow->cart().tip;
    m_flow->edit(&Cart::withTip, std::nullopt);
    if (tip)
        offerUndo(this, m_flow, QStringLiteral("Removed the tip"), [flow = std::weak_ptr(m_flow), tip] {
            if (const auto open = flow.lock())
                open->edit(&Cart::withTip, tip);
        });
}

void CartPane::showQr()
{
    m_flow->payCodeWasShown();
    m_counter.launch([](QPointer<CartPane> pane, Restaurant restaurant, qint64 paise) -> Task<> {
        if (co_await showPayQr(pane, std::move(restaurant), paise))
            emit pane->settingUpUpi();
    }(this, m_flow->restaurant(), toCollect(*m_flow)));
}

void CartPane::toggleTaxes()
{
    // sumRows() gets this flag; the views that come out the same send no signal.
    m_taxesOpen = !m_taxesOpen;
    show();
}

TILLORA_QML_TYPE("Tillora.Pages", CartPane)
#include "moc_cart_pane.cpp"
