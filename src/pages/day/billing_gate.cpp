/*
 * Decides whether a new bill may begin on a touch device, and asks for the day or the shift that
 * is still missing. ensureReadyToBill() reads the till's state, opens the dialogs it needs and
 * answers with a bool; BillingGate follows the same state for its label and for waits(). pass()
 * and open() both go through check(), and m_isAsking keeps a second one from starting beside it.
 * The page can go away during a co_await, so the coroutines hold it by QPointer and test it again
 * afterwards.
 */
#include "pages/day/billing_gate.h"
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/orders/boards.h"
#include "features/orders/orders_repository.h"
#include "features/orders/server_docs.h"
#include "features/reports/report_period.h"
#include "pages/day/start_forms.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"

namespace {

// Hands out a copy, because the caller keeps it across several co_awaits while the session may
// change. Nothing when nobody is signed in or the account has no such restaurant.
std::optional<Restaurant> restaurantWith(Providers &providers, const QString &id)
{
    const SignedIn *now = providers.get<SessionController>()->whoIsSignedIn();
    const Restaurant *restaurant = now ? now->account.restaurantById(id) : nullptr;
    return restaurant ? std::optional(*restaurant) : std::nullopt;
}

// Nothing: right after a sign-in nobody has heard yet whether the day has begun, and who is on shift.
std::optional<TillState> knownTill(Tx &tx, const Restaurant &restaurant)
{
    return isOrdersKnown(tx, restaurant.id) ? std::optional(tillState(tx, restaurant)) : std::nullopt;
}

// On the writer: a shift that somebody has just started counts.
Task<std::optional<TillState>> readTill(Providers &providers, Restaurant restaurant)
{
    const auto read = [restaurant](Tx &tx) { return knownTill(tx, restaurant); };
    const auto database = providers.get<AppDatabase>();
    co_return co_await database->transaction(read);
}

// Gives the sync 8 seconds. A failure ends here, since the caller reads the till again either way.
Task<> hearOfShifts(std::shared_ptr<OrdersRepository> orders, QString restaurantId)
{
    try {
        co_await endsWithin(8000, orders->sync(restaurantId));
    } catch (const AppException &) {         // nobody waits for the internet to sell
    }
}

}

Task<std::optional<Shift>> askToStartShift(const QObject *page, QString restaurantId, QString exceptKey, std::optional<qint64> drawer)
{
    co_return co_await askForm<Shift>(page, "StartShiftDialog", new StartShiftForm(std::move(restaurantId), std::move(exceptKey), drawer));
}

Task<bool> ensureReadyToBill(const QObject *page, QString restaurantId)
{
    const QPointer<const QObject> here(page);
    Providers &providers = providersOf(page);
    const auto restaurant = restaurantWith(providers, restaurantId);
    const DaySettings settings = restaurant ? DaySettings::of(*restaurant) : DaySettings();
    // The code below dereferences restaurant, so it relies on default DaySettings asking for
    // neither a day nor shifts.
    if (!providers.get<UserInterface>()->isTouch() || (!settings.openDay && !settings.hasShifts()))
        co_return true;
    std::optional<TillState> till = co_await readTill(providers, *restaurant);
    if (!till && here) {
        co_await runBusy(here, QStringLiteral("One moment"), hearOfShifts(providers.get<OrdersRepository>(), restaurantId));
        till = co_await readTill(providers, *restaurant);
    }
    // A till that is still unknown after the sync holds nobody up: a device without a connection
    // can go on selling.
    BillingBlock block = till ? till->block(settings) : BillingBlock::None;
    if (block == BillingBlock::StartDay) {
        if (here && !restaurant->can("day"))
            showToast(here, "The day has not been started. Ask the owner, a manager or the cashier to start it.");
        // A dialog closed without an answer counts as no. The last test of here is for a page that
        // went away while the question was open.
        if (!here || !restaurant->can("day") || !(co_await askForm<bool>(here, "StartDayDialog", new StartDayForm(restaurantId))).value_or(false) || !here)
            co_return false;
        co_await pause(0);                   // until that question has given the focus back
        // With both a day and shifts asked for, starting the day may only uncover the next block,
        // so the state is read anew and the shift question can follow.
        till = co_await readTill(providers, *restaurant);
        block = till ? till->block(settings) : BillingBlock::None;
    }
    if (block != BillingBlock::StartShift)
        co_return here != nullptr;
    co_return here && (co_await askToStartShift(here, restaurantId)).has_value();
}

// The minutes are followed too, because the business day can turn while no record changes.
void BillingGate::start()
{
    followRestaurant();
    followMinutes();
    update();
}

// A phone lies at the counter overnight, and the next day has not been started.
void BillingGate::update()
{
    const Restaurant *now = restaurant();
    const int today = now ? businessDay(providers().get<Clock>()->now(), now->dayStartMinutes()) : m_today;
    // Follows the till anew only when the business day is another one. Without a restaurant today
    // equals m_today, so *now is not reached when it is null.
    if (std::exchange(m_today, today) != today) {
        const auto till = [restaurant = *now](Tx &tx) { return knownTill(tx, restaurant); };
        const Topics topics{docsTopic(m_restaurantId, DocKind::shift), docsTopic(m_restaurantId, DocKind::dayOpening), outboxTopic(m_restaurantId), ordersOverlay().topic(m_restaurantId), ordersSeqTopic(m_restaurantId)};
        follow(m_till, providers().get<AppDatabase>()->watch(topics, till));
    }
    RestaurantPage::update();
}

// Empty when the user can't bill, when the till is unknown, or when nothing is asked for and no
// shift runs. A shift still running after shifts were switched off keeps its biller's name here.
QString BillingGate::label() const
{
    const DaySettings settings = restaurant() ? DaySettings::of(*restaurant()) : DaySettings();
    if (!can("bill") || !*m_till || (!settings.openDay && !settings.hasShifts() && !(*m_till)->shift))      // one that runs has to be ended
        return {};
    const BillingBlock block = (*m_till)->block(settings);
    if (block != BillingBlock::None)
        return block == BillingBlock::StartDay ? QStringLiteral("Start day") : QStringLiteral("Start shift");
    return (*m_till)->shift ? (*m_till)->shift->billerName : QString();
}

// An unknown till doesn't wait for anything; label() is empty for it as well.
bool BillingGate::waits() const
{
    return restaurant() && *m_till && (*m_till)->block(DaySettings::of(*restaurant())) != BillingBlock::None;
}

void BillingGate::pass(const QVariantMap &bill)
{
    if (!m_isAsking && may("bill", "make bills"))
        launch(check(this, bill));
}

void BillingGate::open()
{
    // isOnShift() has made sure of both optionals that are dereferenced here.
    if (!waits() && isOnShift())
        launch(showShift(this, *(*m_till)->shift));
    else if (!m_isAsking)
        launch(check(this, {}));
}

Task<> BillingGate::check(QPointer<BillingGate> gate, std::optional<QVariantMap> bill)
{
    const auto asking = during(gate, &BillingGate::m_isAsking);
    const bool isReady = co_await ensureReadyToBill(gate, gate->m_restaurantId);
    co_await pause(0);                       // a question that closes gives the focus back, and not to the next page
    if (isReady && gate && bill)
        emit gate->passed(*bill);
}

Task<> BillingGate::showShift(QPointer<BillingGate> gate, Shift shift)
{
    // The day is named only when the shift began on another business day than the till's present
    // one.
    const QString day = shift.day == (*gate->m_till)->today ? QString() : " on " + dmyText(shift.day);
    const QString since = "Since " + timeText(shift.startedAt) + day + QStringLiteral(" · opening cash ") + gate->money(shift.opening);
    const auto handsOver = co_await askForm<bool>(gate, "ShiftDialog", new DialogForm, {{"title", shift.billerName + " is billing"}, {"subtitle", since}});
    co_await pause(0);
    // Either answer, true or false, emits ending(); only closing the dialog without one leaves the
    // shift alone.
    if (handsOver && gate)
        emit gate->ending(shift.id, *handsOver);
}

TILLORA_QML_TYPE("Tillora.Pages", BillingGate)
#include "moc_billing_gate.cpp"
