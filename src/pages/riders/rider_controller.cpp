/*
 * Runs the rider's own page: their duty, their deliveries in three tabs, the money they took and
 * the news about both. update() sorts the deliveries into m_mine, and the lists, counts and sums
 * are read from there. It also compares the new state with the one remembered from the last time,
 * to announce deliveries that came or went and to fetch the money records when cash has moved.
 * Changes of duty and the question for a phone number run as coroutines that hold the page by
 * QPointer.
 */
#include "pages/riders/rider_controller.h"
#include "core/business_day.h"
#include "core/clock.h"
#include "core/db/app_database.h"
#include "core/db/session_database.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/billing/bill_content.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_accounts.h"
#include "features/delivery/rider_duties.h"
#include "features/delivery/trip_order.h"
#include "features/orders/bill_documents.h"
#include "features/orders/orders_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/riders/rider_card.h"
#include "pages/riders/riders_phone_form.h"
#include "platform/bell.h"

// Holds the repository and the id by value and does not touch the page, so the wait can outlast
// it.
static Task<> syncMoney(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, int milliseconds)
{
    if (milliseconds > 0)
        co_await pause(milliseconds);
    co_await data->sync(restaurantId);
}

void RiderController::start()
{
    follow(m_duties, dutiesProvider(providers(), m_restaurantId));
    follow(m_trip, tripProvider(providers(), m_restaurantId));
    RiderWork::start();
    followMinutes();
    // The repository keeps the refusals; the page only has to read refused() again when one
    // arrives.
    connect(providers().get<OrdersRepository>().get(), &OrdersRepository::refused, this, &RiderController::changed);
}

void RiderController::update()
{
    const int day = restaurant() ? businessDay(providers().get<Clock>()->now(), restaurant()->dayStartMinutes()) : 0;
    // The bills are followed anew only when the business day differs from the one before, not at
    // every update. Without a restaurant the day is 0.
    if (std::exchange(m_day, day) != day)
        follow(m_bills, billsOfDayProvider(providers(), m_restaurantId, day));
    // Has to come before the steps below, since tellChanges() and takenToday() read m_mine.
    m_mine = riderDeliveries(*m_deliveries, rider().id, providers().get<Clock>()->now(), *m_trip, restaurant() ? restaurant()->dayStartMinutes() : 0);
    // An empty list from before the loading would be remembered as the starting point, and every
    // delivery would then ring as new.
    if (m_deliveries.isReady())
        tellChanges();
    if (m_duties.isReady())
        hearOfCash();
    // Only a fall counts: from 50000 to 30000 paise fetches, from 30000 to 50000 does not.
    if (const qint64 taken = takenToday(); std::exchange(m_taken, taken) > taken)
        fetchCashSoon();                     // some was given back at the counter
    RiderWork::update();
}

// What was there as the page opened is no news.
void RiderController::tellChanges()
{
    // Holds all deliveries of this rider, finished ones too, so that one which merely moved on to
    // Delivered is not taken for lost or new.
    QHash<QString, Delivery> now;
    for (const Delivery &delivery : m_deliveries->all())
        if (delivery.isMine(rider().id))
            now.insert(delivery.id, delivery);
    const auto before = std::exchange(m_before, now);
    // The first time there is nothing to compare with, so only the tab is chosen: parcels already
    // on the way come first.
    if (!before) {
        m_tab = m_mine.onTheWay.isEmpty() ? m_tab : int(OnTheWay);
        return;
    }
    // Only someone looking at the pick-up tab is moved along when a parcel goes on the way; the
    // other tabs stay put.
    if (m_tab == ToPickUp && std::ranges::any_of(m_mine.onTheWay, [&](const Delivery &delivery) { return before->value(delivery.id).status != DeliveryStatus::PickedUp; }))
        m_tab = OnTheWay;
    // Before the early return below, so that losses are told even when nothing new has come.
    tellOfLost(*before);
    QList<Delivery> fresh = m_mine.toPickUp + m_mine.onTheWay;       // another rider may have picked it up
    // Known ids drop out. A delivery that was taken away and comes back counts as new again,
    // because m_before holds only what was theirs.
    fresh.removeIf([&before](const Delivery &delivery) { return before->contains(delivery.id); });
    if (fresh.isEmpty())
        return;
    const Delivery &first = fresh.front();
    // Deliveries to pick up were put first in the list, so they decide the tab when both kinds
    // arrive together.
    m_tab = first.status == DeliveryStatus::PickedUp ? OnTheWay : ToPickUp;
    const QString far = first.km ? QStringLiteral(" · ") + QString::number(*first.km, 'f', 1) + " km" : QString();
    // A single one is named with its distance, as in "New delivery #17 · 3.2 km"; several are only
    // counted.
    showToast(this, fresh.size() > 1 ? QStringLiteral("%1 new deliveries").arg(fresh.size()) : "New delivery " + first.label() + far);
    ringBell(this);
}

// They may stand in the street with a parcel that nobody waits for.
void RiderController::tellOfLost(const QHash<QString, Delivery> &before)
{
    QStringList news;
    for (const Delivery &was : before) {
        // Null when the delivery is no longer in the list; it then reads as taken back.
        const Delivery *now = m_deliveries->find(was.id);
        const bool isCancelled = now && now->status == DeliveryStatus::Cancelled, isMine = now && now->isMine(rider().id);
        // Finished deliveries cannot be lost, and those still theirs are no news, unless
        // cancelled: a cancelled one is told even while it carries the rider's name.
        if (!isUnderWay(was.status) || (isMine && !isCancelled))
            continue;
        const QString what = isCancelled ? QStringLiteral(" was cancelled.") : now && now->rider ? " was given to " + now->rider->name + '.' : QStringLiteral(" was taken back.");
        // A parcel already picked up has to return, as in "#17 was cancelled. Bring it back."
        news << labelOf(was) + what + (was.status == DeliveryStatus::PickedUp ? " Bring it back." : "");
    }
    if (news.isEmpty())
        return;
    showToast(this, news.join(' '), ToastKind::Warning);
    ringBell(this);
    fetchCashSoon();                         // what they took for it may be given back
}

void RiderController::fetchCash(int wait)
{
    ::launch("Hearing of the rider's cash", syncMoney(providers().get<RestaurantDataRepository>(), m_restaurantId, wait));
}

void RiderController::hearOfCash()
{
    const auto duty = dutyNow();
    if (!duty)
        return;
    qint64 latest = 0;
    // Taking the latest time makes the order of the history irrelevant.
    for (const DutyHandover &handover : duty->history)
        latest = std::max(latest, handover.handedAt);
    // Remembers the newest handover. Only a change from a known earlier time sets off a fetch, so
    // handovers from before the page opened do not.
    const auto before = std::exchange(m_handedOver, latest);
    if (before && before != latest)
        fetchCashSoon();
}

// The entry of it reaches this phone some moments after the record of the duty, or the change of the bill.
void RiderController::fetchCashSoon()
{
    // The fetch at once finds an entry that is already there, the one six seconds later an entry
    // that was slow to arrive.
    for (const int wait : {0, 6000})
        fetchCash(wait);
}

std::optional<RiderDuty> RiderController::dutyNow() const
{
    // A rider without a duty record gives nothing, which isOnDuty() and duty() treat as off duty.
    const auto found = m_duties->constFind(rider().id);
    return found == m_duties->constEnd() ? std::nullopt : std::optional(*found);
}

bool RiderController::isOnDuty() const
{
    const auto duty = dutyNow();
    return duty && duty->onDuty;
}

QString RiderController::duty() const
{
    const auto duty = dutyNow();
    if (!duty || !duty->onDuty)
        return QStringLiteral("Off duty");
    return duty->since > 0 ? QStringLiteral("On duty · ") + billTime(duty->since) : QStringLiteral("On duty");
}

std::optional<MoneyAccount> RiderController::ownCash() const
{
    return riderAccountOf(*m_accounts, rider().id);
}

qint64 RiderController::balance() const
{
    const auto account = ownCash();
    return account ? account->balance : 0;
}

QString RiderController::cash() const
{
    // Without an account of their own and without the right to bill, a dash shows instead of a
    // zero that would claim they carry nothing.
    return !ownCash() && !can("bill") ? QStringLiteral("—") : money(balance());
}

Payments RiderController::takenFor(const Delivery &delivery) const
{
    // Both takenToday() and collections() go through here, so the rows and their sum rest on the
    // same payments.
    return takenByRider(delivery, m_bills->find(delivery.id), *m_accounts, ownCash().has_value());
}

qint64 RiderController::takenToday() const
{
    qint64 sum = 0;
    for (const Delivery &delivery : m_mine.done)
        sum += sumOf(takenFor(delivery));
    return sum;
}

QString RiderController::collected() const
{
    const qint64 sum = takenToday();
    return sum > 0 ? money(sum) + " collected" : QString();
}

const QList<Delivery> &RiderController::deliveriesOf(int tab) const
{
    // Any value other than the first two tabs gives the finished deliveries.
    return tab == ToPickUp ? m_mine.toPickUp : tab == OnTheWay ? m_mine.onTheWay : m_mine.done;
}

QVariantList RiderController::tabs() const
{
    // Indexed by the tab's value, so the labels must stand in the order of the enum. A count is
    // added only above zero: "To pick up · 3", but plain "Done" when that is empty.
    static const char *const labels[] = {"To pick up", "On the way", "Done"};
    QVariantList tabs;
    for (const int tab : {ToPickUp, OnTheWay, Done}) {
        const qsizetype count = deliveriesOf(tab).size();
        tabs << QVariantMap{{"value", tab}, {"text", count > 0 ? QStringLiteral("%1 · %2").arg(labels[tab]).arg(count) : QString(labels[tab])}};
    }
    return tabs;
}

QVariantList RiderController::list() const
{
    QVariantList cards;
    for (const Delivery &delivery : deliveriesOf(m_tab))
        cards << cardOf(delivery);
    return cards;
}

QVariantList RiderController::stops() const
{
    const auto pin = restaurant() ? DeliverySettings::of(*restaurant()).pin : std::nullopt;
    // Decides what is ticked beforehand: with one of three ready only that one is, with none ready
    // all three are.
    const bool isAnyReady = std::ranges::any_of(m_mine.toPickUp, &Delivery::isReady);
    QVariantList stops;
    for (const Delivery &delivery : tripOrder(pin, m_mine.toPickUp)) {
        // The landmark is preferred to the address, and only its first line is kept, to fit a row.
        const QString place = delivery.landmark.value_or(delivery.address.value_or(QString())).section('\n', 0, 0).trimmed();
        QStringList details{delivery.isReady() ? "Ready" : "Cooking", delivery.km ? kmText(*delivery.km) : QString(), place};
        details.removeAll(QString());
        stops << QVariantMap{{"deliveryId", delivery.id}, {"text", labelOf(delivery) + QStringLiteral(" · ") + customerOf(delivery)},
                             {"detail", details.join(QStringLiteral(" · "))}, {"ticked", delivery.isReady() || !isAnyReady}};
    }
    return stops;
}

QVariantList RiderController::earlier() const
{
    QVariantList rows;
    for (const Delivery &delivery : m_mine.done) {
        const bool isDelivered = delivery.status == DeliveryStatus::Delivered;
        // Only an order that was not delivered states its status; for a delivered one the done
        // flag says enough.
        QStringList details{isDelivered ? QString() : deliveryStatusLabel(delivery.status), delivery.address.value_or(QString()).section('\n', 0, 0).trimmed(),
                            delivery.km ? QString::number(*delivery.km, 'f', 1) + " km" : QString()};
        details.removeAll(QString());
        rows << QVariantMap{{"deliveryId", delivery.id}, {"done", isDelivered}, {"text", labelOf(delivery) + QStringLiteral(" · ") + customerOf(delivery)},
                            {"detail", details.join(QStringLiteral(" · "))}, {"total", money(delivery.total)}, {"time", billTime(closedAt(delivery).value_or(0))}};
    }
    return rows;
}

// Also what came before this page was there.
QString RiderController::refused() const
{
    return providers().get<OrdersRepository>()->refusals().join('\n');
}

void RiderController::clearRefused()
{
    providers().get<OrdersRepository>()->forgetRefusals();
    // Emitted here so that refused() is read again and the cleared texts leave the page.
    emit changed();
}

QString RiderController::stillOpen() const
{
    return m_mine.open() > 0 ? stillOpenText(m_mine.open()) : QString();
}

QVariantList RiderController::collections() const
{
    const auto own = ownCash();
    QVariantList rows;
    for (const Delivery &delivery : m_mine.done) {
        QStringList legs;
        for (const Payment &payment : takenFor(delivery)) {
            const MoneyAccount *account = m_accounts->find(payment.account);
            // The rider's own account reads as "Cash", another known account by its name, and one
            // that is not found as "UPI". A payment split over two accounts gives two legs joined
            // by " + ".
            legs << (own && own->id == payment.account ? QStringLiteral("Cash") : account ? account->name : QStringLiteral("UPI")) + ' ' + money(payment.amount);
        }
        if (!legs.isEmpty())
            rows << QVariantMap{{"text", delivery.label() + QStringLiteral(" · ") + delivery.customerName.value_or(QString())}, {"value", legs.join(" + ")}};
    }
    return rows;
}

void RiderController::startTrip(const QStringList &deliveryIds)
{
    // An empty choice starts nothing.
    if (!deliveryIds.isEmpty())
        launch(takeAlong(this, deliveryIds));
}

void RiderController::wentOut()
{
    m_tab = OnTheWay;
    emit changed();
}

void RiderController::changeDuty()
{
    // Going on duty starts right away, while going off is only asked about here: endAsked lets the
    // page show the question, and endDuty() carries it out.
    if (!isOnDuty())
        return launch(goOnDuty(this));
    fetchCash();                             // they see what the counter sees
    emit endAsked();
}

void RiderController::endDuty()
{
    launch(setDuty(this, false));
}

Task<> RiderController::goOnDuty(QPointer<RiderController> self)
{
    const auto known = co_await self->providers().get<AppDatabase>()->read(&ridersPhone);
    const SignedIn *now = self ? self->providers().get<SessionController>()->whoIsSignedIn() : nullptr;
    // The checks run in this order for a reason. No session, or a page closed during the read,
    // ends it first; the phone is asked for only if none is kept; and the page is checked once
    // more, because it may have closed during that question.
    if (!now || (!known && !co_await askForPhone(self, now->account.user.phone.value_or(QString()))) || !self)
        co_return;
    co_await setDuty(self, true);
}

// False when the rider thinks better of it. None is an answer, too.
Task<bool> RiderController::askForPhone(QPointer<RiderController> self, QString shown)
{
    const auto database = self->providers().get<SessionDatabase>();
    const auto orders = self->providers().get<OrdersRepository>();
    // Copied out before the question, so that the answer can still be stored if the page closes
    // meanwhile.
    const QString restaurantId = self->m_restaurantId, riderId = self->rider().id, country = self->restaurant() ? self->restaurant()->country : QString();
    const auto phone = co_await askForm<QString>(self, "RidersPhoneSheet", new RidersPhoneForm(shown, country));
    if (!phone)
        co_return false;
    co_await database->transaction([=, phone = *phone](Tx &tx) { keepRidersPhone(tx, restaurantId, riderId, phone); });
    // Comes after the transaction, so that the number is already stored when the sync starts.
    orders->syncSoon(restaurantId, 0);
    co_return true;
}

Task<> RiderController::setDuty(QPointer<RiderController> self, bool isOn)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    // The leading colons pick the free function that makes the change, not this class's method of
    // the same name.
    const auto problem = co_await whileBusy(self, isOn ? QStringLiteral("Going on duty") : QStringLiteral("Going off duty"),
                                            problemWith(orders, restaurantId, orders->change(restaurantId, ::changeDuty, self->rider(), isOn)));
    // The change stands whether or not the page is still there; only the message needs it.
    if (self)
        showToast(self, problem.value_or(isOn ? QStringLiteral("You are on duty") : QStringLiteral("You are off duty")), problem ? ToastKind::Error : ToastKind::Success);
}

void RiderController::askPhone()
{
    launch(editPhone(this));
}

Task<> RiderController::editPhone(QPointer<RiderController> self)
{
    const auto known = co_await self->providers().get<AppDatabase>()->read(&ridersPhone);
    // Offers the number kept on this phone, where goOnDuty() offers the one from the account. The
    // result can be dropped, because askForPhone() stores the answer itself.
    if (self)
        (void)co_await askForPhone(self, known.value_or(QString()));
}

TILLORA_QML_TYPE("Tillora.Pages", RiderController)
#include "moc_rider_controller.cpp"
