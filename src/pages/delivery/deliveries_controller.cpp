/*
 * Turns a restaurant's deliveries and website orders into the cards of a board, and carries out
 * what is tapped on them. start() subscribes to the data, and update() sorts it into lists and
 * rebuilds the rows. A tap on a card mostly goes through run(), which looks up the record and lets
 * guarded() mark its id busy while a static coroutine does the work. Those coroutines hold the
 * controller by QPointer and look at it again after waiting, as the page may be closed meanwhile.
 * Billing outlasts its coroutine: the order stays busy until returned() is called.
 */
#include "pages/delivery/deliveries_controller.h"
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/db/outbox.h"
#include "core/db/session_database.h"
#include "core/env.h"
#include "core/money/money.h"
#include "core/time_of_day.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/billing/billing_settings.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/rider_choice.h"
#include "features/hardware/customer_display.h"
#include "features/orders/bill_documents.h"
#include "features/selling/bill_flow.h"
#include "features/selling/cart_notes.h"
#include "features/selling/web_order_bill.h"
#include "features/settings/settings_repository.h"
#include "features/setup/restaurant_form.h"
#include "features/website/site_slug.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/day/billing_gate.h"
#include "pages/delivery/prepaid_form.h"
#include "pages/delivery/rider_choice_form.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/message_customer.h"
#include "pages/dialogs/reach_customer.h"
#include <QUuid>

namespace {

const QString dot = QStringLiteral(" · ");

// The value is the key shared with listOf(), stage() and titles(); the rest is what people read,
// with the empty text shown for a list without deliveries.
struct StageText {
    const char *value, *text, *title, *empty;
};
// The order matters: stage() opens the first stage in this order that has anything in it, falls
// back to the first entry, and stages() marks that first entry for attention.
constexpr StageText stageTexts[] = {
    {"waiting", "No rider", "Needs a rider", "Every delivery has a rider"},
    {"kitchen", "Kitchen", "Cooking / Ready", "Nothing in the kitchen"},
    {"out", "On the way", "On the way", "No rider is out"},
    {"done", "Done", "Delivered / Not delivered today", "Nothing finished yet today"},
};

// Takes seconds since the epoch, not milliseconds, and reads them in the device's time zone. 21:30
// becomes 21 * 60 + 30 = 1290 minutes of the day, which timeOfDay() words.
QString clockText(qint64 seconds)
{
    const QTime time = QDateTime::fromSecsSinceEpoch(seconds).time();
    return timeOfDay(time.hour() * 60 + time.minute());
}

// Trimming comes before the replacing, so that a line break at the end doesn't leave a comma
// behind. Blank parts are dropped, so callers may pass missing fields as empty texts: {"Floor
// 2\nLeft door ", "", "Temple"} gives "Floor 2, Left door · Temple".
QString inOneLine(QStringList parts)
{
    for (QString &part : parts)
        part = part.trimmed().replace('\n', QStringLiteral(", "));
    parts.removeAll(QString());
    return parts.join(dot);
}

// One decimal is kept: 2.34 gives "≈ 2.3 km".
QString awayText(double km)
{
    return QStringLiteral("≈ %1 km").arg(km, 0, 'f', 1);
}

// The value is what act() gets back when the entry is tapped, so a new value needs a branch there
// too.
QVariantMap menuEntry(const char *value, const char *text, const char *icon, bool danger = false)
{
    return {{"value", value}, {"text", text}, {"icon", icon}, {"danger", danger}};
}

// Both are needed: a finished delivery isn't asked about even if money is owed, nor is one under
// way that is paid in full.
bool asksForMoney(const Delivery &delivery)
{
    return isUnderWay(delivery.status) && stillToCome(delivery) > 0;
}

// Once it is billed it has a card as a delivery.
QString stateOf(const WebDeliveryOrder &order, const QString &personId, qint64 moment)
{
    // Whoever accepted is named "you" on their own screen, by name on the others, and "someone"
    // where no name came with the order.
    const bool isMine = order.isTakenBy(personId);
    const QString acceptor = isMine ? QStringLiteral("you") : order.acceptedBy && !order.acceptedBy->name.isEmpty() ? order.acceptedBy->name : QStringLiteral("someone");
    switch (webOrderNow(&order, moment)) {
    // The moment is in milliseconds and createdAt in seconds, hence the division by 1000 first. An
    // order made 430 seconds ago reads "Waiting 7 min", as whole minutes are rounded down.
    case WebOrderNow::Waiting: return QStringLiteral("Waiting %1 min").arg((moment / 1000 - order.createdAt) / 60);
    case WebOrderNow::Unanswered: return QStringLiteral("Not answered in time · the guest was told to call");
    case WebOrderNow::Accepted: return "Accepted by " + acceptor + (order.isStuck(moment) && !isMine ? QStringLiteral(", not billed") : QStringLiteral(" · bill it"));
    case WebOrderNow::Rejected: return inOneLine({"Rejected", order.rejectReason.value_or(QString())});
    case WebOrderNow::CalledOff: return QStringLiteral("The guest cancelled");
    // These stages are named instead of left to a default, so that a compiler which checks
    // switches over enums can point out a stage added later. They give an empty text.
    case WebOrderNow::Cooking:
    case WebOrderNow::WithRider:
    case WebOrderNow::OnTheWay:
    case WebOrderNow::Delivered:
    case WebOrderNow::NotDelivered:
    case WebOrderNow::ToFetch:
    case WebOrderNow::Cancelled: break;
    }
    return {};
}

}

void DeliveriesController::start()
{
    followRestaurant();
    followMinutes();
    follow(m_site, siteSlugProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_deliveries, deliveriesProvider(providers(), m_restaurantId));
    follow(m_orders, webOrdersProvider(providers(), m_restaurantId));
    // Looks for a change of the pause setting that still waits to be sent. The key must stay the
    // one that pauseNow() writes, or pauseWaits would not follow it. The id is captured by value,
    // so the query doesn't depend on the controller.
    const auto isPauseUnsent = [id = m_restaurantId](Tx &tx) { return !pendingChangesOf(tx, id, {"settings"}, "\"qr.dlp\"").empty(); };
    follow(m_isPauseUnsent, providers().get<AppDatabase>()->watch({outboxTopic(m_restaurantId, "settings")}, isPauseUnsent));
    // Acknowledgements of other settings changes pass through here too; the id that pauseNow()
    // stored picks out the right one. Exchanging m_pause for an empty one makes the success be
    // told once, and keeps pauseNow() from warning afterwards.
    connect(providers().get<SettingsRepository>().get(), &SettingsRepository::acked, this, [this](const QString &, const QStringList &changes) {
        if (changes.contains(m_pause.change))            // the website has it
            showToast(this, std::exchange(m_pause, {}).told, ToastKind::Success);
    });
    update();
}

void DeliveriesController::update()
{
    // The day's start and the currency come from the restaurant, and cardOf() reads it without
    // asking again, so no card may be built before it is there.
    if (!restaurant())
        return;
    // The clock is read once, so that the board and all its cards are worked out for the same
    // moment.
    const QDateTime now = providers().get<Clock>()->now();
    m_board = deliveryBoard(*m_deliveries, *m_orders, businessDay(now, restaurant()->dayStartMinutes()));
    // Serves both kinds of list: the type of the element picks the cardOf() overload. The busy and
    // focused marks are part of the card, which is why a change of m_busy needs another update().
    const auto show = [&](RowList<DeliveryCardRow> &rows, const auto &list) {
        std::vector<DeliveryCardRow> cards;
        for (const auto &each : list)
            cards.push_back({each.id, cardOf(each, now)});
        rows.show(std::move(cards));
    };
    show(m_waiting, m_board.waiting);
    show(m_kitchen, m_board.kitchen);
    show(m_out, m_board.out);
    show(m_done, m_board.done);
    show(m_web, m_board.web);
    // Has to come after m_board is replaced, since it goes through the website orders of the new
    // board.
    tellSurprises();
    RestaurantPage::update();
}

// "You are offline", they read, and yet the server had heard of it.
void DeliveriesController::tellSurprises()
{
    const QString me = providers().get<SessionController>()->actor().id;
    for (const WebDeliveryOrder &order : m_board.web) {
        // An order that somebody else accepted is no surprise to tell here: that person has it to
        // bill.
        const bool isDecided = order.state == WebOrderState::Rejected || (order.state == WebOrderState::Accepted && order.isTakenBy(me));
        // update() runs again and again over the same orders, so m_told keeps an order from being
        // announced twice. Only orders that the repository still lists as unsure, where an earlier
        // answer was left open, are told at all.
        if (!isDecided || m_told.contains(order.id) || !providers().get<OrdersRepository>()->unsure().contains(order.id))
            continue;
        m_told << order.id;
        const bool isAccepted = order.state == WebOrderState::Accepted;
        showToast(this, order.name + (isAccepted ? "’s order was accepted after all · bill it now" : "’s order was rejected after all"), ToastKind::Warning);
    }
}

QVariantMap DeliveriesController::cardOf(const Delivery &delivery, const QDateTime &now) const
{
    const DeliveryLine status = deliveryStatusLine(delivery, settings(), now);
    // A failed delivery is not under way, yet it can still be given to a rider or cancelled, so
    // the two flags are kept apart and often asked together.
    const bool isActive = isUnderWay(delivery.status), isFailed = delivery.status == DeliveryStatus::Failed;
    // A missing number and an empty one count the same: there is nothing to call.
    const bool hasPhone = !delivery.customerPhone.value_or(QString()).isEmpty();
    QStringList tags;
    if (delivery.fromWeb)
        tags << QStringLiteral("Website");
    if (isSaidPaid(delivery))
        tags << QStringLiteral("Guest says paid");
    QVariantList menu;
    if (hasPhone)
        menu << menuEntry("call", "Call customer", "phone");
    // Either a pin or a link is enough, as openPlace() is handed both.
    if (delivery.pin || delivery.mapUrl)
        menu << menuEntry("map", "Open map", "map");
    if (isActive)
        menu << menuEntry("track", "Share tracking link", "link");
    // Offered for any delivery under way with money to come, whatever the way of paying. The
    // card's own "asksMoney" is narrower and wants a prepaid one as well.
    if (asksForMoney(delivery))
        menu << menuEntry("prepaid", "Payment request / mark prepaid", "qr");
    menu << menuEntry("bill", "Open bill", "receipt");
    if (isActive || isFailed)
        menu << menuEntry("cancel", "Cancel delivery", "close", true);
    // The keys are read by name in QML, so renaming one here breaks the card there. "assigns" is
    // the button's label, and an empty text means that there is no button; "isFirst" says that no
    // rider has been given yet. The items are left out once the delivery is delivered.
    return {
        {"id", delivery.id},
        {"title", inOneLine({delivery.label(), delivery.customerName.value_or(QString())})},
        {"tags", tags},
        {"status", status.text},
        {"urgent", status.urgent},
        {"place", inOneLine({delivery.km ? awayText(*delivery.km) : QString(), delivery.address.value_or(QString()), delivery.landmark.value_or(QString())})},
        {"items", delivery.status == DeliveryStatus::Delivered ? QString() : deliveryItemsText(delivery.items)},
        {"money", deliveryMoneyText(delivery, currencySymbol(restaurant()->currencyCode()))},
        {"assigns", isActive || isFailed ? (delivery.rider ? "Reassign" : "Assign rider") : ""},
        {"isFirst", !delivery.rider},
        {"isMine", isActive && delivery.isMine(providers().get<SessionController>()->actor().id)},
        {"asksMoney", asksForMoney(delivery) && delivery.pay == DeliveryPay::Prepaid},
        {"failed", isFailed},
        {"calls", isActive && hasPhone},
        {"menu", menu},
        {"busy", m_busy.contains(delivery.id)},
        {"focused", delivery.id == m_focus},
    };
}

QVariantMap DeliveriesController::cardOf(const WebDeliveryOrder &order, const QDateTime &now) const
{
    const qint64 moment = now.toMSecsSinceEpoch();
    const QString me = providers().get<SessionController>()->actor().id;
    const WebOrderNow stage = webOrderNow(&order, moment);
    // Over means neither waiting nor accepted, so an order that went unanswered counts as over,
    // just as a rejected one does.
    const bool waits = stage == WebOrderNow::Waiting, isMine = order.isTakenBy(me), isOver = !waits && stage != WebOrderNow::Accepted;
    // Missing stock is looked up only while the order waits for an answer, when it can still sway
    // the decision. "givesBack" appears once the order is over and the guest said they paid; it
    // says "if it came in" because that is the guest's word alone. "alarms" leaves out a stuck
    // order that is one's own. "bills" is empty for whoever the order isn't for at this moment.
    return {
        {"id", order.id},
        {"title", inOneLine({order.name, money(order.total), awayText(order.km)})},
        {"pay", order.pay == DeliveryPay::Prepaid ? "UPI" : "Collect"},
        {"state", stateOf(order, me, moment)},
        {"alarms", stage == WebOrderNow::Unanswered || (order.isStuck(moment) && !isMine)},
        {"waits", waits},
        {"contact", inOneLine({order.phoneText(), order.address, order.landmark.value_or(QString())})},
        {"items", inOneLine({deliveryItemsText(DeliveryItem::of(order.lines)), waits ? outOfStockText(order.lines, *m_menu) : QString()})},
        {"note", order.note.value_or(QString()).isEmpty() ? QString() : "Note: " + *order.note},
        {"paid", order.customerPaidAt ? "Guest says they paid" + (order.customerPaidRef ? dot + "UTR " + *order.customerPaidRef : QString()) : QString()},
        {"givesBack", isOver && order.customerPaidAt ? "Give back " + money(order.total) + " if it came in" : QString()},
        {"bills", !order.isFor(me, moment) ? "" : isMine ? "Bill it" : "Bill it here"},
        {"over", isOver},
        {"busy", m_busy.contains(order.id)},
        {"focused", order.id == m_focus},
    };
}

QString DeliveriesController::pausedTill() const
{
    const DeliverySettings now = settings();
    // pausedAt() is asked in milliseconds while pausedUntil holds seconds. The end is read only
    // when a pause is on, so one that has run out gives an empty text.
    return now.pausedAt(providers().get<Clock>()->milliseconds()) ? clockText(*now.pausedUntil) : QString();
}

// The reference points into m_board, which update() replaces, so don't keep it across a wait. Any
// key but the first three gives the finished deliveries.
const QList<Delivery> &DeliveriesController::listOf(const QString &stage) const
{
    return stage == u"waiting" ? m_board.waiting : stage == u"kitchen" ? m_board.kitchen : stage == u"out" ? m_board.out : m_board.done;
}

// What was picked; else where the page was opened for somebody; else the first with anything in it.
QString DeliveriesController::stage() const
{
    if (!m_stage.isEmpty())
        return m_stage;
    // A focus that is in none of the four lists falls through to the next loop. With nobody
    // waiting and two in the kitchen, that one gives "kitchen".
    for (const StageText &each : stageTexts)
        if (const auto &list = listOf(each.value); !m_focus.isEmpty() && std::ranges::find(list, m_focus, &Delivery::id) != list.end())
            return each.value;
    for (const StageText &each : stageTexts)
        if (!listOf(each.value).isEmpty())
            return each.value;
    return stageTexts[0].value;
}

// An empty text undoes the choice, and stage() then goes back to finding one by itself.
void DeliveriesController::setStage(const QString &stage)
{
    m_stage = stage;
    emit changed();
}

QVariantList DeliveriesController::stages() const
{
    QVariantList all;
    for (const StageText &each : stageTexts) {
        const QList<Delivery> &list = listOf(each.value);
        // A failed delivery, or one delivered without being paid, needs somebody to act even
        // though it is already in a finished list.
        const bool needsHelp = std::ranges::any_of(list, [](const Delivery &delivery) { return delivery.status == DeliveryStatus::Failed || isDeliveredUnpaid(delivery); });
        // The first stage is recognised by its address, so the loop must go by reference: a copy
        // would never match. It is marked whatever its count is.
        all << QVariantMap{{"value", each.value}, {"text", each.text}, {"count", list.size()}, {"alert", &each == &stageTexts[0] || needsHelp}};
    }
    return all;
}

// Failed deliveries are in the count but not in the sum. Two delivered at 30000 and 20000 and one
// failed give a note that begins with "3", followed by the money text for 50000. A sum above zero
// implies a count, so the note never begins with the dot.
QVariantMap DeliveriesController::titles() const
{
    qint64 delivered = 0;
    for (const Delivery &delivery : m_board.done)
        delivered += delivery.status == DeliveryStatus::Delivered ? delivery.total : 0;
    QVariantMap all;
    for (const StageText &each : stageTexts) {
        const auto count = listOf(each.value).size();
        QString note = count > 0 ? QString::number(count) : QString();
        if (each.value == QLatin1String("done") && delivered > 0)
            note += dot + money(delivered);
        all[each.value] = QVariantMap{{"title", each.title}, {"note", note}, {"empty", count == 0 ? each.empty : ""}};
    }
    return all;
}

// The record is looked up at the time of the tap, and the coroutine gets its own copy, as
// m_deliveries may change while a dialog is open. An id that is gone or busy does nothing.
void DeliveriesController::run(const QString &id, Action action)
{
    const Delivery *delivery = m_deliveries->find(id);
    if (delivery && !m_busy.contains(id))
        launch(guarded(this, id, action(this, *delivery)));
}

void DeliveriesController::run(const QString &id, WebAction action)
{
    const auto order = std::ranges::find(*m_orders, id, &WebDeliveryOrder::id);
    if (order != m_orders->end() && !m_busy.contains(id))
        launch(guarded(this, id, action(this, *order)));
}

// Marks the id and redraws, so that the card shows it, then waits for the action to end.
Task<> DeliveriesController::guarded(QPointer<DeliveriesController> self, QString id, Task<> action)
{
    self->m_busy << id;
    self->update();
    // A scope guard, so that the mark also goes when the action leaves early or throws. It stays
    // when billNow() has put this id into m_billing: the order is then on the counter, and
    // returned() takes the mark off.
    const auto done = qScopeGuard([self, id] {
        if (!self || self->m_billing == id)
            return;
        self->m_busy.remove(id);
        self->update();
    });
    co_await action;
}

void DeliveriesController::assign(const QString &id)
{
    run(id, assignNow);
}

Task<> DeliveriesController::assignNow(QPointer<DeliveriesController> self, Delivery delivery)
{
    const QString label = delivery.label();
    // Waiting is offered as an answer only when there is a rider to take the delivery from;
    // otherwise it waits already.
    const RiderQuestion question{.title = delivery.rider ? "Give " + label + " to" : "Who delivers " + label + '?', .drop = delivery.pin,
                                 .current = delivery.rider ? delivery.rider->id : QString(), .mayWait = delivery.rider.has_value()};
    const auto answer = co_await askRider(self, *self->restaurant(), question);
    // No answer means that the question was closed, and nothing is changed. An answer without a
    // rider is a real choice: it puts the delivery back among those that wait.
    if (!answer || !self)
        co_return;
    const auto orders = self->providers().get<OrdersRepository>();
    co_await orders->change(self->m_restaurantId, giveDelivery, delivery.id, answer->rider);
    if (self)
        showToast(self, label + (answer->rider ? " given to " + answer->rider->name : QStringLiteral(" waits for a rider")), ToastKind::Success);
}

void DeliveriesController::markDelivered(const QString &id)
{
    run(id, deliverNow);
}

Task<> DeliveriesController::deliverNow(QPointer<DeliveriesController> self, Delivery delivery)
{
    const Restaurant restaurant = *self->restaurant();
    std::optional<DoorPayment> paid;
    // With nothing left to come no question is asked, and paid stays empty, which tells
    // deliverAfterAll that no money was taken at the door. Otherwise the amount asked for is what
    // is still due, not the total of the bill.
    if (const qint64 due = stillToCome(delivery); due > 0) {
        const PaymentRequest request{
            .total = due,
            .accounts = payableAccounts(*self->m_accounts),
            .symbol = currencySymbol(restaurant.currencyCode()),
            .calculateChange = BillingSettings::of(restaurant).calculateChange,
            .action = QStringLiteral("Delivered"),
            .payee = restaurant.currencyCode() == u"INR" ? std::optional(restaurant.name) : std::nullopt,
            .note = delivery.billNo,
        };
        const auto display = self->providers().get<CustomerDisplay>();
        display->paysOther({.name = restaurant.name, .symbol = request.symbol});     // the counter's bill may be open
        // Clears the customer's display at the end of this block, whether the money was taken, the
        // question was closed or the page is gone. It holds the display itself, so it doesn't need
        // the controller.
        const auto isAsked = qScopeGuard([display] { display->paymentCancelled(); });
        const auto payment = co_await askPayment(self, request);
        // Closing the payment question leaves the delivery as it was: it is not marked delivered.
        if (!payment || !self)
            co_return;
        paid = DoorPayment{payment->payments, payment->cashReceived};
    }
    // Both repositories and the id are taken out of the controller before the waits below. From
    // here on the change is made, synced and confirmed even if the page closes; only the toast
    // needs the page.
    const auto orders = self->providers().get<OrdersRepository>();
    const auto data = self->providers().get<RestaurantDataRepository>();
    const QString restaurantId = self->m_restaurantId;
    const QString change = co_await orders->change(restaurantId, deliverAfterAll, delivery.id, paid);
    data->syncSoon(restaurantId);            // its money
    // The id that change() returned is what confirm() waits on. A refusal carries its own text,
    // which replaces the good news.
    const auto refusal = co_await orders->confirm(restaurantId, change);
    if (self)
        showToast(self, refusal.value_or(delivery.label() + " delivered"), refusal ? ToastKind::Error : ToastKind::Success);
}

void DeliveriesController::requestPayment(const QString &id)
{
    run(id, requestNow);
}

Task<> DeliveriesController::requestNow(QPointer<DeliveriesController> self, Delivery delivery)
{
    const auto read = [restaurantId = self->m_restaurantId, id = delivery.id](Tx &tx) { return storedBill(tx, restaurantId, id); };
    // The bill is read from the database on this device, so there may be none for the delivery,
    // and then a toast says so instead of opening the form.
    const std::optional<Bill> bill = co_await self->providers().get<SessionDatabase>()->transaction(read);
    if (self && bill)
        co_await showPrepaid(self, *self->restaurant(), *bill);
    else if (self)
        showToast(self, "The bill for " + delivery.label() + " is not on this device", ToastKind::Error);
}

Task<> DeliveriesController::cancelNow(QPointer<DeliveriesController> self, Delivery delivery)
{
    // The rider is mentioned only if there is one to tell.
    const QString told = delivery.rider ? delivery.rider->name + QStringLiteral(" is told and it leaves the board. ") : QStringLiteral("It leaves the board. ");
    const Confirmation question{.title = "Cancel delivery " + delivery.label() + '?', .message = told + "The bill stays: cancel it from the bill if the order is off.",
                                .confirmLabel = QStringLiteral("Cancel delivery"), .cancel = QStringLiteral("Keep"), .danger = true};
    if (!co_await askToConfirm(self, question) || !self)
        co_return;
    co_await self->providers().get<OrdersRepository>()->change(self->m_restaurantId, cancelDelivery, delivery.id);
    if (!self)
        co_return;
    showToast(self, "Delivery " + delivery.label() + " cancelled");
    // Cancelling the delivery leaves the bill standing, so the bill is opened for whoever wants to
    // cancel that as well.
    emit self->billWanted(delivery.id);
}

void DeliveriesController::shareTracking(const Delivery &delivery)
{
    const auto link = delivery.trackingUrl(*providers().get<Env>(), *m_site);
    // There are two reasons for having no link, and the toast tells them apart: no website name
    // yet, or an order that the server hasn't got.
    if (link)
        messageCustomer(this, delivery.customerPhone, "Your order " + delivery.label() + " from " + restaurant()->name + ": follow it here " + *link);
    else
        showToast(this, m_site->isEmpty() ? QStringLiteral("Claim your website name first (More → QR menu)")
                                          : QStringLiteral("The tracking link comes once this order reaches the server"));
}

// Takes the values that cardOf() puts into the menu, and "deliver" besides. Only "prepaid" and
// "cancel" go through run(); the others work on a busy delivery too. An unknown action, or the id
// of an order that is not a delivery yet, does nothing.
void DeliveriesController::act(const QString &id, const QString &action)
{
    const Delivery *delivery = m_deliveries->find(id);
    if (!delivery)
        return;
    if (action == u"call")
        call(id);
    else if (action == u"map")
        openPlace(this, delivery->pin, delivery->mapUrl);
    else if (action == u"track")
        shareTracking(*delivery);
    else if (action == u"prepaid")
        requestPayment(id);
    else if (action == u"deliver")
        emit deliveryWanted(id);
    else if (action == u"bill")
        emit billWanted(id);
    else if (action == u"cancel")
        run(id, cancelNow);
}

// Serves both kinds of card, as the id may be that of a delivery or of a website order; a delivery
// is preferred when both have it.
void DeliveriesController::call(const QString &id)
{
    const Delivery *delivery = m_deliveries->find(id);
    const auto order = std::ranges::find(*m_orders, id, &WebDeliveryOrder::id);
    if (delivery)
        callPhone(this, delivery->customerPhone);
    else if (order != m_orders->end())
        callPhone(this, order->phone);
}

void DeliveriesController::accept(const QString &id)
{
    run(id, acceptNow);
}

// Reads the orders straight from the database instead of m_orders, and says whether this very
// person holds the order, not merely that it was accepted.
Task<bool> DeliveriesController::hasTaken(QPointer<DeliveriesController> self, QString orderId)
{
    const QString me = self->providers().get<SessionController>()->actor().id;
    const auto read = [restaurantId = self->m_restaurantId](Tx &tx) { return webOrdersNow(tx, restaurantId); };
    const QList<WebDeliveryOrder> orders = co_await self->providers().get<SessionDatabase>()->transaction(read);
    co_return std::ranges::any_of(orders, [&](const WebDeliveryOrder &order) { return order.id == orderId && order.state == WebOrderState::Accepted && order.isTakenBy(me); });
}

Task<> DeliveriesController::acceptNow(QPointer<DeliveriesController> self, WebDeliveryOrder order)
{
    if (!co_await ensureReadyToBill(self, self->m_restaurantId) || !self)
        co_return;                           // nobody promises what they can't bill
    const auto orders = self->providers().get<OrdersRepository>();
    // Read before the server is asked, so that it speaks of an earlier try and not of this one.
    const bool wasUnsure = orders->unsure().contains(order.id);
    auto refusal = co_await whileBusy(self, QStringLiteral("Asking the server"), acceptWebOrder(orders, self->m_restaurantId, order.id));
    if (!self)
        co_return;
    // Say the first tap reached the server but its answer was lost, and the second is refused
    // because the order is already accepted. If it is accepted by this person, the refusal is
    // dropped and billing goes on. Without an unsure earlier try a refusal stands as it is.
    if (refusal && wasUnsure && co_await hasTaken(self, order.id))
        refusal.reset();                     // the first tap had reached the server
    if (!self)
        co_return;
    showToast(self, refusal ? refusal->message : QStringLiteral("Accepted · bill it now"), refusal ? ToastKind::Error : ToastKind::Success);
    // Awaited directly and not through bill(): the order is still marked busy by this action, so
    // run() would do nothing.
    if (!refusal)
        co_await billNow(self, order);
}

void DeliveriesController::reject(const QString &id)
{
    run(id, rejectNow);
}

Task<> DeliveriesController::rejectNow(QPointer<DeliveriesController> self, WebDeliveryOrder order)
{
    const TextQuestion question{.title = "Reject " + order.name + "’s order?", .label = QStringLiteral("Reason (the guest sees it)"), .action = QStringLiteral("Reject"),
                                .suggestions = {"Too far for us", "Closing soon", "An item is not available", "Too busy right now"}};
    const auto reason = co_await askText(self, question);
    if (!reason || !self)
        co_return;
    // The guest reads the reason, so simplified() cuts the spaces at its ends and turns line
    // breaks and runs of spaces into single ones.
    const auto refusal = co_await whileBusy(self, QStringLiteral("Asking the server"),
                                            rejectWebOrder(self->providers().get<OrdersRepository>(), self->m_restaurantId, order.id, reason->simplified()));
    if (self)
        showToast(self, refusal ? refusal->message : "Rejected · " + order.name + " is told", refusal ? ToastKind::Error : ToastKind::Info);
}

void DeliveriesController::bill(const QString &id)
{
    run(id, billNow);
}

Task<std::optional<HeldCart>> DeliveriesController::savedCart(QPointer<DeliveriesController> self, QString orderId)
{
    const auto find = [place = HeldPlace::of(*self->restaurant()), orderId](Tx &tx) { return savedCartOf(tx, place, orderId); };
    co_return co_await self->providers().get<SessionDatabase>()->transaction(find);
}

// The order stays busy until its bill is closed: two taps make no two bills, and no two customers.
Task<> DeliveriesController::billNow(QPointer<DeliveriesController> self, WebDeliveryOrder order)
{
    if (!co_await ensureReadyToBill(self, self->m_restaurantId) || !self || !self->restaurant())
        co_return;
    // A cart already begun for this order is taken up again, with whatever was changed on it,
    // instead of building a second one from the order.
    if (const auto begun = co_await savedCart(self, order.id); begun && self) {
        // Set before this coroutine ends, since guarded() looks at it then to decide whether the
        // order stays busy.
        self->m_billing = order.id;
        emit self->billing(QVariant::fromValue(BillStart{.held = begun}));
        co_return;
    }
    if (!self)
        co_return;
    std::optional<Customer> customer;
    // Failing to save the customer must not stop the bill, so a validation error just leaves the
    // customer empty, and billOf() is given none.
    try {
        customer = co_await self->providers().get<RestaurantDataRepository>()->change(self->m_restaurantId, customerOf, *self->restaurant(), order);
    } catch (const ValidationException &) {  // the bill has their name and address all the same
    }
    if (!self)
        co_return;
    const WebOrderBill bill = billOf(order, customer);
    self->m_billing = order.id;
    emit self->billing(QVariant::fromValue(BillStart{.cart = bill.cart, .delivery = bill.delivery}));
}

void DeliveriesController::returned()
{
    // Emptying m_billing in the same step keeps a second call from freeing anything. With nothing
    // on the counter this removes an id that isn't there, which does no harm.
    m_busy.remove(std::exchange(m_billing, {}));
    update();
}

void DeliveriesController::dismiss(const QString &id)
{
    // The lambda captures nothing and takes all it needs as parameters: these are copied into the
    // coroutine, while captures would be gone with the lambda itself at the first wait. It doesn't
    // use the controller, so the change goes on when the page closes.
    launch([](std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString id) -> Task<> {
        co_await orders->change(restaurantId, dismissWebOrder, id);
    }(providers().get<OrdersRepository>(), m_restaurantId, id));
}

void DeliveriesController::pause()
{
    launch(pauseNow(this));
}

Task<> DeliveriesController::pauseNow(QPointer<DeliveriesController> self)
{
    // Minutes, except for two marks: -1 is the rest of the business day, and 0 ends the pause. The
    // 0 must stay last: it is left out of the items when nothing is paused, and the picked index
    // would point to the wrong choice if anything came after it.
    static const std::pair<const char *, int> choices[] = {{"For 30 minutes", 30}, {"For 1 hour", 60}, {"For the rest of today", -1}, {"Take orders again", 0}};
    QList<PickChoice> items;
    for (const auto &[text, minutes] : choices)
        if (minutes != 0 || !self->pausedTill().isEmpty())
            items << PickChoice{text};
    const auto picked = co_await askToPick(self, QStringLiteral("Pause website deliveries"), items);
    if (!picked || !self || !self->restaurant())
        co_return;
    // No value means that orders are taken again, and it is saved as null below.
    const auto until = pauseUntil(self->providers().get<Clock>()->now(), choices[*picked].second, self->restaurant()->dayStartMinutes());
    const QString change = QUuid::createUuid().toString(QUuid::WithoutBraces);
    // Stored before the saving starts, so that an acknowledgement arriving during the save is
    // already recognised in start().
    self->m_pause = {change, until ? "Website deliveries paused till " + clockText(*until) : QStringLiteral("Website delivery orders are on again")};
    co_await saveRestaurantSettings(self->providers(), self->m_restaurantId, {{"qr.dlp", until ? Json(*until) : Json(nullptr)}}, change);
    // The leading colons are needed: inside the class the plain name is the member that opens this
    // very question.
    co_await ::pause(2000);
    // The id is still there only if no acknowledgement came and no later choice replaced it.
    // m_pause is left in place, so the success is still told when the website hears of it later.
    if (self && self->m_pause.change == change)
        showToast(self, until ? "Not paused yet. It will be as soon as the website can be reached." : "Not on again yet. It will be as soon as the website can be reached.", ToastKind::Warning);
}

TILLORA_QML_TYPE("Tillora.Pages", DeliveriesController)
#include "moc_deliveries_controller.cpp"
