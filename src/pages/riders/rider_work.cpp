/*
 * Carries out what a rider taps on a delivery: starting a trip, collecting money, handing over,
 * giving up, reaching the customer. act() and refuse() choose a coroutine by the delivery's state,
 * and work() runs it while holding the busy flag. The coroutine asks what it needs through a form,
 * sends a change through OrdersRepository and shows a refusal as a toast. Since the page may close
 * during a wait, the coroutines copy repositories and ids first and look at self again before
 * using it.
 */
#include "pages/riders/rider_work.h"
#include "core/db/app_database.h"
#include "core/money/money.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/door_collection.h"
#include "features/delivery/rider_accounts.h"
#include "features/orders/orders_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/message_customer.h"
#include "pages/dialogs/reach_customer.h"
#include "pages/riders/collect_form.h"
#include "pages/riders/hand_over_form.h"
#include "pages/riders/not_delivered_form.h"
#include "pages/riders/rider_card.h"
#include <QGuiApplication>
#include <QStyleHints>

// The change yields the id that confirm() needs. A refusal and an exception come back in the same
// optional text, so a caller has one thing to test.
Task<std::optional<QString>> problemWith(std::shared_ptr<OrdersRepository> orders, QString restaurantId, Task<QString> change)
{
    try {
        const QString id = co_await change;
        co_return co_await orders->confirm(restaurantId, id);
    } catch (const SessionOver &) {
        // Has to stand before the catch-all, or the end of a session would become a mere message
        // in a toast.
        throw;
    } catch (...) {
        co_return messageOf(std::current_exception());
    }
}

void RiderWork::start()
{
    followRestaurant();
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_deliveries, deliveriesProvider(providers(), m_restaurantId));
}

Actor RiderWork::rider() const
{
    return providers().get<SessionController>()->actor();
}

const Delivery *RiderWork::deliveryWith(const QString &id) const
{
    // The pointer leads into the followed list, which can change during a wait. That is why the
    // coroutines take a Delivery by value and don't keep this pointer over a co_await.
    const Delivery *delivery = m_deliveries->find(id);
    return delivery && delivery->isMine(rider().id) ? delivery : nullptr;
}

QVariantMap RiderWork::cardOf(const Delivery &delivery) const
{
    // Until the restaurant is known, the card is made with default settings.
    const Restaurant *now = restaurant();
    return riderCard(delivery, now ? DeliverySettings::of(*now) : DeliverySettings(), [this](qint64 paise) { return money(paise); });
}

void RiderWork::work(Task<> task)
{
    // The lambda captures nothing on purpose: it is gone when work() returns, while its coroutine
    // goes on. What the coroutine needs comes in as parameters, which live in its own frame.
    const auto run = [](QPointer<RiderWork> self, Task<> task) -> Task<> {
        const auto busy = during(self, &RiderWork::m_isWorking);
        co_await task;
        co_await pause(QGuiApplication::styleHints()->mouseDoubleClickInterval());   // what stands there now isn't what they tapped
    };
    launch(run(this, std::move(task)));
}

void RiderWork::act(const QString &deliveryId)
{
    const Delivery *delivery = deliveryWith(deliveryId);
    // A tap during other work is dropped, not queued.
    if (!delivery || m_isWorking)
        return;
    // At the door the goods are handed over; after a delivery only money can be left to collect;
    // in any other state the tap starts a trip with this one delivery.
    if (delivery->status == DeliveryStatus::PickedUp)
        work(handOver(this, *delivery));
    else if (delivery->status == DeliveryStatus::Delivered)
        work(collectLater(this, *delivery));
    else
        work(takeAlong(this, {deliveryId}));
}

void RiderWork::refuse(const QString &deliveryId)
{
    const Delivery *delivery = deliveryWith(deliveryId);
    if (delivery && !m_isWorking)
        work(giveUp(this, *delivery));
}

void RiderWork::reach(const QString &deliveryId, const QString &way)
{
    const Delivery *delivery = deliveryWith(deliveryId);
    const Restaurant *here = restaurant();
    if (!delivery || !here)
        return;
    // The greeting takes the first word of the name: "Ana Lima" gives "Hi Ana, this is the
    // delivery from …", and no name gives "Hi, this is …".
    const QString first = delivery->customerName.value_or(QString()).trimmed().section(' ', 0, 0);
    if (way == u"call")
        callPhone(this, delivery->customerPhone);
    else if (way == u"chat")
        messageCustomer(this, delivery->customerPhone, "Hi" + (first.isEmpty() ? QString() : ' ' + first) + ", this is the delivery from " + here->name + ". ");
    else if (way == u"navigate" && delivery->pin)
        navigateTo(this, *delivery->pin);
    else
        openPlace(this, delivery->pin, delivery->mapUrl);
}

// The first that the server refuses is told. What is on the way stays so.
Task<> RiderWork::takeAlong(QPointer<RiderWork> self, QStringList deliveryIds)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId, riderId = self->rider().id;
    // Every change is confirmed, even after a refusal, but the first refusal alone is kept: if the
    // second and third of three are refused, the second is told. labels[i] relies on change()
    // returning its ids in the order of the deliveries, one for each.
    const auto send = [](std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString riderId, QStringList ids, QStringList labels) -> Task<QString> {
        const QStringList changes = co_await orders->change(restaurantId, startTrip, riderId, ids);
        QString problem;
        for (qsizetype i = 0; i < changes.size(); ++i)
            if (const auto refusal = co_await orders->confirm(restaurantId, changes[i]); refusal && problem.isEmpty())
                problem = labels[i] + ": " + *refusal;
        co_return problem;
    };
    // The names are gathered before sending, because a delivery may have left the list by the time
    // its refusal arrives.
    QStringList labels;
    for (const QString &id : deliveryIds)
        labels << (self->deliveryWith(id) ? labelOf(*self->deliveryWith(id)) : QStringLiteral("Delivery"));
    const auto problem = co_await runBusy(self, QStringLiteral("Starting the trip"), send(orders, restaurantId, riderId, deliveryIds, labels));
    if (!self)
        co_return;
    if (problem && !problem->isEmpty())
        showToast(self, *problem, ToastKind::Error);
    // Also after a refusal, as other deliveries of the trip may have gone out.
    if (problem)
        self->wentOut();
}

// Where the cash and the scanned money can go. A phone that has just joined may not know it yet.
static Task<ById<MoneyAccount>> accountsForDoor(Providers &providers, QString restaurantId, QString riderId)
{
    // Both come out of providers before the first wait; the reference isn't touched after that.
    const auto database = providers.get<AppDatabase>();
    const auto data = providers.get<RestaurantDataRepository>();
    const auto read = [restaurantId](Tx &tx) { return allRecords<MoneyAccount>(tx, restaurantId); };
    const ById<MoneyAccount> known = co_await database->read(read);
    // With the rider's own account and one to scan for already stored here, the door needs no
    // network. Otherwise a sync gets a limited time, and the second read takes whatever is there
    // by then.
    if (riderAccountOf(known, riderId) && !accountsToScan(known).isEmpty())
        co_return known;
    try {
        (void)co_await endsWithin(8000, data->sync(restaurantId));
    } catch (const AppException &) {         // then without
    }
    co_return co_await database->read(read);
}

// Whether the money is in the books.
Task<bool> RiderWork::collect(QPointer<RiderWork> self, Delivery delivery)
{
    // True means that the payment was stored and not refused. A dismissed form, a closed page or a
    // refusal gives false, and handOver() then stops before the delivery is marked.
    const auto orders = self->providers().get<OrdersRepository>();
    const auto data = self->providers().get<RestaurantDataRepository>();
    const QString restaurantId = self->m_restaurantId, riderId = self->rider().id;
    const auto accounts = co_await runBusy(self, QStringLiteral("One moment"), accountsForDoor(self->providers(), restaurantId, riderId));
    const Restaurant *here = self ? self->restaurant() : nullptr;
    if (!accounts || !here)
        co_return false;
    // Cash goes to the rider's own account if there is one, else to "cash" where the restaurant
    // can bill; failing both, the form gets an empty id.
    const auto ownCash = riderAccountOf(*accounts, riderId);
    const QString cash = ownCash ? ownCash->id : here->canBill() ? QStringLiteral("cash") : QString();
    const auto payment = co_await askForm<DoorPayment>(self, "CollectSheet", new CollectForm(*here, delivery, *accounts, cash));
    if (!payment || !self)
        co_return false;
    const auto problem = co_await whileBusy(self, QStringLiteral("Saving"), problemWith(orders, restaurantId, orders->change(restaurantId, payDelivery, delivery.id, *payment)));
    // Comes before the look at self, so that the sync is asked for even if the page has closed
    // meanwhile.
    data->syncSoon(restaurantId);            // its money, or what the books say without it
    if (!self)
        co_return false;
    if (problem) {
        showToast(self, *problem, ToastKind::Error);
        co_return false;
    }
    // In paise: 50000 received for 45000 leaves 5000 to give back. Without cash received the
    // result is negative, and the toast names the sum collected instead. The form's answer must
    // hold at least one payment, as front() reads it.
    const qint64 change = payment->cashReceived.value_or(0) - payment->payments.front().amount;
    showToast(self, change > 0 ? QStringLiteral("Collected · give back ") + self->money(change) : "Collected " + self->money(stillToCome(delivery)), ToastKind::Success);
    co_return true;
}

// What was taken without a signal was not what the bill says by now.
Task<> RiderWork::collectLater(QPointer<RiderWork> self, Delivery delivery)
{
    if (stillToCome(delivery) > 0)
        (void)co_await collect(self, delivery);
}

Task<> RiderWork::handOver(QPointer<RiderWork> self, Delivery delivery)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    // A code counts as asked for whether it is merely marked as hidden or present in the delivery
    // itself. A needed photo leads to the same sheet.
    const bool asksCode = delivery.hidesCode || delivery.handoverCode, asks = asksCode || delivery.photoNeeded;
    const QString customer = delivery.customerName.value_or(QString());
    const Confirmation question{.title = "Delivered " + labelOf(delivery) + "?",
                                .message = customer.isEmpty() ? QStringLiteral("Handed over at the door.") : "Handed over to " + customer + ".",
                                .confirmLabel = "Delivered"};
    // Money comes first: if any is due, collect() must succeed, and no further question is put.
    // With nothing due, the rider confirms, unless the sheet for code or photo is going to ask
    // anyway.
    if (stillToCome(delivery) > 0 ? !co_await collect(self, delivery) : !asks && !co_await askToConfirm(self, question))
        co_return;
    if (!self)
        co_return;
    if (!asks) {
        const auto problem = co_await whileBusy(self, QStringLiteral("Saving"),
                                                problemWith(orders, restaurantId, orders->change(restaurantId, deliveryStep, delivery.id, DeliveryStatus::Delivered, StepDetails())));
        // No problem means that the delivery is marked and the sheet isn't needed.
        if (!problem || !self)
            co_return;
        // A complaint about the code goes on to the sheet instead of a toast. There asks is false,
        // so the last argument turns true and the sheet asks for the code. For a photo alone it
        // stays false.
        if (!isAboutCode(*problem))
            co_return showToast(self, *problem, ToastKind::Error);
    }
    (void)co_await askForm<bool>(self, "HandOverSheet", new HandOverForm(restaurantId, delivery, asksCode || !asks));
}

Task<> RiderWork::giveUp(QPointer<RiderWork> self, Delivery delivery)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    const auto reason = co_await askForm<QString>(self, "NotDeliveredSheet", new NotDeliveredForm(labelOf(delivery)));
    // Closing the sheet without a reason changes nothing.
    if (!reason || !self)
        co_return;
    const StepDetails details{.reason = *reason};
    const auto problem = co_await whileBusy(self, QStringLiteral("Saving"),
                                            problemWith(orders, restaurantId, orders->change(restaurantId, deliveryStep, delivery.id, DeliveryStatus::Failed, details)));
    // The label comes from the copy, so it can be told even if the delivery has left the rider's
    // list.
    if (self)
        showToast(self, problem.value_or(labelOf(delivery) + " goes back to the restaurant"), problem ? ToastKind::Error : ToastKind::Info);
}

#include "moc_rider_work.cpp"
