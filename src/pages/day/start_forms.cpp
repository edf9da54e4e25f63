/*
 * Asks for the opening cash of a day, or for the biller and cash of a shift, and stores the start
 * of either. Both forms can suggest an amount in two steps: first from the device's database, then
 * again if the account answers. m_offered remembers the last suggestion; a field that no longer
 * equals it holds typed text, which later offers leave alone. begin() launches store(), which
 * emits answered once the change is made.
 */
#include "pages/day/start_forms.h"
#include "core/money/money.h"
#include "core/db/app_database.h"
#include "core/db/server_clock.h"
#include "core/network/api_client.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "core/business_day.h"
#include "core/minutes.h"
#include "features/orders/day_bills.h"
#include "features/orders/day_closes.h"
#include "features/orders/orders_repository.h"
#include "features/reports/report_period.h"
#include "pages/day/day_close_controller.h"
#include "pages/dialogs/dialogs.h"

namespace {

Restaurant restaurantWith(Providers &providers, const QString &id)
{
    // Signed out or with an unknown id this gives a default Restaurant, so callers need no null
    // check; the copy also stays good if the session changes.
    const SignedIn *now = providers.get<SessionController>()->whoIsSignedIn();
    const Restaurant *restaurant = now ? now->account.restaurantById(id) : nullptr;
    return restaurant ? *restaurant : Restaurant();
}

int todayOf(Providers &providers, const QString &restaurantId)
{
    return businessDay(providers.get<Clock>()->now(), restaurantWith(providers, restaurantId).dayStartMinutes());
}

}

void StartDayForm::start()
{
    // The day is checked again as the minutes pass, as the form may stand open when the business
    // day turns.
    connect(providers().get<Minutes>().get(), &Minutes::passed, this, &StartDayForm::followDay);
    followDay();
}

// Whoever comes early and counts slowly starts the new day, not the old one.
void StartDayForm::followDay()
{
    const int today = todayOf(providers(), m_restaurantId);
    // m_day starts at 0, so the first call goes on too; after that the rest runs just when the day
    // has turned.
    if (std::exchange(m_day, today) == today)
        return;
    m_hint.clear();
    // The exchange empties m_offered in either case. An untouched suggestion is cleared with it,
    // while a typed amount stays and, no longer equal to m_offered, is not overwritten by the new
    // offer.
    if (m_cash == std::exchange(m_offered, {}))          // from the night before
        m_cash.clear();
    emit changed();
    launch(readYesterday(this));
}

QString StartDayForm::message() const
{
    return dmyText(m_day) + QStringLiteral(" · count the cash in the drawer before the first bill.");
}

QString StartDayForm::symbol() const
{
    return currencySymbol(restaurantWith(providers(), m_restaurantId).currencyCode());
}

// What was counted last night is most likely still there, but for what has moved since: guests who paid late, suppliers, the bank. The
// account knows of all that; until it answers, this device's own bills and expenses count.
Task<> StartDayForm::readYesterday(QPointer<StartDayForm> form)
{
    struct LastNight {
        std::optional<qint64> counted = {}, at = {};
        qint64 later = 0;
    };
    const int today = form->m_day;
    const auto read = [id = form->m_restaurantId, day = shiftedDay(today, -1)](Tx &tx) {
        const JsonObject close = dayCloseNow(tx, id, day).value_or(JsonObject()), &cash = groupAt(close, "cash");
        const auto at = wholeAt(cash, "at");
        // Without a time of counting there is nothing to reckon from, so nothing is added.
        return LastNight{wholeAt(cash, "cnt"), at, at ? estimatedCashSince(tx, id, *at) : 0};
    };
    const auto database = form->providers().get<AppDatabase>();
    const LastNight night = co_await database->read(read);
    if (!form || !night.counted)
        co_return;
    form->offer(*night.counted, night.later);
    if (!night.at)
        co_return;
    const auto later = co_await cashSince(form->providers().get<ApiClient>(), database, form->m_restaurantId, *night.at);
    // The day may have turned during the request; an answer for the old one must not reach the
    // new.
    if (form && later && form->m_day == today)
        form->offer(*night.counted, *later);
}

void StartDayForm::offer(qint64 counted, qint64 later)
{
    m_hint = "Yesterday closed with " + formatPaise(counted, symbol()) + " counted.";
    if (later != 0)
        m_hint += ' ' + formatPaise(std::abs(later), symbol()) + (later > 0 ? " came in after that." : " went out after that.");
    // The suggestion does not go below zero: 500000 counted with -20000 later gives 480000, and
    // 10000 with -15000 gives 0. The hint above is renewed even when a typed amount stays.
    if (m_cash == m_offered)
        m_cash = m_offered = paiseText(std::max(0LL, counted + later));
    emit changed();
}

void StartDayForm::begin()
{
    if (!m_busy)
        launch(store(this));
}

Task<> StartDayForm::store(QPointer<StartDayForm> form)
{
    const qint64 cash = typedCash(form->m_cash, needOpening).value_or(0);
    const auto busy = during(form, &StartDayForm::m_busy);
    const auto orders = form->providers().get<OrdersRepository>();
    co_await orders->change(form->m_restaurantId, startDay, form->m_day, cash, form->m_note, form->providers().get<SessionController>()->actor());
    if (!form)
        co_return;
    showToast(form, QStringLiteral("Day started"), ToastKind::Success);
    emit form->answered(true);
}

void StartShiftForm::start()
{
    const QTime now = providers().get<Clock>()->now().time();
    const DaySettings settings = DaySettings::of(restaurantWith(providers(), m_restaurantId));
    // The time goes in as minutes after midnight, 14:30 being 870. With no match m_biller stays as
    // it is.
    if (const Biller *biller = settings.billerAt(60 * now.hour() + now.minute(), m_exceptKey))
        m_biller = biller->key;
    // A drawer handed in, 0 included, is offered as it is and nothing is read.
    if (m_drawer)
        offer(*m_drawer);
    else
        launch(readDrawer(this));
    // The billers come from the session's account, so the list is read anew when that changes.
    connect(providers().get<SessionController>().get(), &SessionController::changed, this, &StartShiftForm::changed);
}

Task<> StartShiftForm::readDrawer(QPointer<StartShiftForm> form)
{
    struct Drawer {
        TillState till;
        std::optional<qint64> now;
        bool isOnlyOne;
        qint64 stamp;                        // when it was counted, by the clock that all devices share
    };
    const auto read = [restaurant = restaurantWith(form->providers(), form->m_restaurantId)](Tx &tx) {
        const TillState till = tillState(tx, restaurant);
        // The stamp moves countedAt by the gap between the shared clock and this device's: counted
        // at 1000, with the device at 5000 and stampNow at 5300, gives 1300.
        return Drawer{till, drawerNow(tx, restaurant), isOnlyDrawer(tx, restaurant.id, till.today), till.countedAt + stampNow(tx) - tx.clock().milliseconds()};
    };
    const auto database = form->providers().get<AppDatabase>();
    const Drawer drawer = co_await database->transaction(read);
    if (!form || !drawer.now)
        co_return;
    form->offer(*drawer.now);
    // cashSince is asked by restaurant and not by till, so its sum fits this drawer just when
    // there is no other.
    if (!drawer.isOnlyOne)
        co_return;
    const auto moved = co_await cashSince(form->providers().get<ApiClient>(), database, form->m_restaurantId, drawer.stamp);
    if (form && moved)
        form->offer(std::max(0LL, *drawer.till.drawer + *moved));
}

void StartShiftForm::offer(qint64 paise)
{
    if (m_cash == m_offered)
        m_cash = m_offered = paiseText(paise);
    emit changed();
}

QVariantList StartShiftForm::billers() const
{
    QVariantList all;
    for (const Biller &biller : DaySettings::of(restaurantWith(providers(), m_restaurantId)).billers)
        all << QVariantMap{{"value", biller.key}, {"text", biller.name}, {"detail", biller.hours()}};
    return all;
}

QString StartShiftForm::symbol() const
{
    return currencySymbol(restaurantWith(providers(), m_restaurantId).currencyCode());
}

void StartShiftForm::choose(const QString &key)
{
    m_biller = key;
    typing();
}

void StartShiftForm::typing()
{
    m_error.clear();
    emit changed();
}

void StartShiftForm::begin(const QString &pin)
{
    const DaySettings settings = DaySettings::of(restaurantWith(providers(), m_restaurantId));
    const Biller *biller = settings.biller(m_biller);
    if (m_busy)
        return;
    // biller points into the local settings, so store() takes a copy that outlives this call.
    if (biller && biller->checkPin(m_restaurantId, pin)) {
        launch(store(this, *biller));
        return;
    }
    m_error = biller ? "Wrong PIN for " + biller->name : QStringLiteral("Pick who is billing.");
    emit refused();
    emit changed();
}

Task<> StartShiftForm::store(QPointer<StartShiftForm> form, Biller biller)
{
    const qint64 cash = typedCash(form->m_cash, needOpening).value_or(0);
    const auto busy = during(form, &StartShiftForm::m_busy);
    const auto orders = form->providers().get<OrdersRepository>();
    // The business day is worked out at this moment, not when the form was opened.
    const Shift shift = co_await orders->change(form->m_restaurantId, startShift, todayOf(form->providers(), form->m_restaurantId), biller, cash);
    if (!form)
        co_return;
    showToast(form, shift.billerName + QStringLiteral("’s shift started"), ToastKind::Success);
    emit form->answered(QVariant::fromValue(shift));
}

TILLORA_QML_TYPE("Tillora.Pages", StartDayForm)
TILLORA_QML_TYPE("Tillora.Pages", StartShiftForm)
#include "moc_start_forms.cpp"
