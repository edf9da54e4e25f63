/*
 * Gives the counter its view of the riders: who is on duty, what cash they carry and where they
 * were last seen, and takes that cash from them. Duties, accounts and deliveries are followed;
 * positions come from a signal and a repeated fetch, which both go through place() into m_places.
 * The lists for the page are built from these on demand. takeCash() starts take(), which brings
 * the books up to date as far as it can, asks for the count with TakeCashForm and books the
 * answer.
 */
#include "pages/riders/riders_controller.h"
#include "core/db/app_database.h"
#include "core/initials.h"
#include "core/money/money.h"
#include "core/web_links.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/rider_duties.h"
#include "features/orders/bill_texts.h"
#include "features/orders/orders_repository.h"
#include "features/staff/staff_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include <QUrl>

RidersController::RidersController(QObject *parent) : RestaurantPage(parent)
{
    // Every 30 seconds, but the timer first runs when start() finds that there is a map.
    m_look.setInterval(30'000);
    m_look.callOnTimeout(this, [this] { launch(findPlaces(this)); });
}

void RidersController::start()
{
    followRestaurant();
    follow(m_duties, dutiesProvider(providers(), m_restaurantId));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_deliveries, deliveriesProvider(providers(), m_restaurantId));
    // findStaff() dereferences the restaurant without a check, so it may be launched only once
    // that is known.
    if (restaurant() && restaurant()->isOwner())
        ::launch("Looking up the riders", findStaff(this));
    // All that follows serves positions, so without a map there is neither a signal to hear nor
    // anything to fetch.
    if (!hasMap())
        return;
    connect(providers().get<OrdersRepository>().get(), &OrdersRepository::riderMoved, this, [this](const RiderPosition &position) {
        place(position);
        update();
    });
    m_look.start();
    // The timer's first shot is 30 seconds away; this fills the map at once.
    launch(findPlaces(this));
}

// Each of them gets an account for the cash.
Task<> RidersController::findStaff(QPointer<RidersController> self)
{
    const auto data = self->providers().get<RestaurantDataRepository>();
    const auto staff = self->providers().get<StaffRepository>();
    // A copy, since the accounts are still to be made from it when the page may be gone.
    const Restaurant here = *self->restaurant();
    const QList<Actor> riders = ridersAmong((co_await staff->list(here.id)).staff);
    // A closed page skips just the display; the accounts below are ensured all the same.
    if (self) {
        self->m_staff = riders;
        self->update();
    }
    co_await data->change(here.id, ensureRiderAccounts, here, riders);
}

void RidersController::place(const RiderPosition &position)
{
    // One entry for each uid: a known rider is overwritten where they stand, which keeps the order
    // of the list, and a new one goes to the end.
    const auto known = std::ranges::find(m_places, position.uid, &RiderPosition::uid);
    if (known == m_places.end())
        m_places << position;
    else
        *known = position;
}

Task<> RidersController::findPlaces(QPointer<RidersController> self)
{
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    QList<JsonObject> found;
    QString failure;
    try {
        found = co_await orders->fetchRiders(restaurantId);
    } catch (const SessionOver &) {
        throw;
    } catch (...) {
        failure = messageOf(std::current_exception());
    }
    if (!self)
        co_return;
    // A success clears the old failure. After a failure found is empty, so the places known so far
    // stay, and whyNoneSeen() tells the failure only if there are none.
    self->m_failure = failure;
    for (const JsonObject &rider : found) {
        const QString uid = textAt(rider, "u").value_or(QString());
        if (const auto position = RiderPosition::fromJson(rider))
            self->place(*position);
        // The old drop goes first, so a rider with nothing left to bring doesn't keep it. Then the
        // first drop with a readable pin wins: of one without a pin, A and B, it is A.
        self->m_drops.remove(uid);
        for (const Json &drop : elementsOf(memberOf(rider, "dl")))
            if (const auto pin = latLngOf(memberOf(membersOf(&drop), "loc")); pin && !self->m_drops.contains(uid))
                self->m_drops[uid] = *pin;
    }
    self->update();
}

QVariantList RidersController::riders() const
{
    const auto sum = [this](qint64 paise) { return money(paise); };
    QVariantList list;
    for (const RiderRow &row : rows()) {
        const auto seen = std::ranges::find(m_places, row.uid, &RiderPosition::uid);
        // Makes a line such as "Off duty · 0 out", with the time last seen added if a position is
        // known. That time is divided by 1000 to get the unit billTime() takes.
        QStringList state{row.isOnDuty() ? "Since " + billTime(row.duty->since) : QStringLiteral("Off duty"), QStringLiteral("%1 out").arg(row.out)};
        if (seen != m_places.end())
            state << "seen " + billTime(seen->at / 1000);
        // Without an account the cash is empty text, not zero. Taking is offered for any balance
        // other than zero, a negative one included, if the user may collect.
        list << QVariantMap{{"uid", row.uid}, {"initials", initialsOf(row.name)}, {"name", row.name}, {"onDuty", row.isOnDuty()}, {"state", state.join(QStringLiteral(" · "))},
                            {"cash", row.account ? sum(row.account->balance) : QString()}, {"last", row.duty ? lastHandoverText(*row.duty, sum) : QString()},
                            {"takes", row.account && row.account->balance != 0 && can("collect")}};
    }
    return list;
}

QVariantList RidersController::seen() const
{
    QVariantList list;
    for (const RiderPosition &rider : m_places)
        list << QVariantMap{{"uid", rider.uid}, {"text", rider.name + QStringLiteral(" · seen ") + billTime(rider.at / 1000)}, {"brings", m_drops.contains(rider.uid)}};
    return list;
}

void RidersController::openMap(const QString &riderId)
{
    const auto rider = std::ranges::find(m_places, riderId, &RiderPosition::uid);
    if (rider == m_places.end())
        return;
    const QString here = latLngText(rider->pin);
    const auto drop = m_drops.constFind(riderId);
    // With a drop known, the link is a route between the rider and that drop; otherwise it just
    // shows where the rider is.
    openOrSay(this, QUrl(drop == m_drops.constEnd() ? mapsSearchLink(here) : mapsRouteLink(latLngText(*drop), here)));
}

QString RidersController::whyNoneSeen() const
{
    // Anyone seen is enough for an empty answer, even if the latest fetch failed.
    if (!m_places.isEmpty())
        return {};
    return !m_failure.isEmpty() ? m_failure : QStringLiteral("No rider is sharing a position. Positions show while a rider is out with an order.");
}

void RidersController::takeCash(const QString &riderId)
{
    // The rows are held in a local because the iterator points into them; id and name are copied
    // out before the coroutine starts.
    const QList<RiderRow> all = rows();
    const auto rider = std::ranges::find(all, riderId, &RiderRow::uid);
    if (rider != all.end())
        launch(take(this, {rider->uid, rider->name}));
}

// What the rider has collected a moment ago counts, too, if this device can hear of it.
static Task<CashWithRider> cashWith(Providers &providers, QString restaurantId, QString riderId)
{
    const auto database = providers.get<AppDatabase>();
    // Turns true only if the sync ended in time. A timeout or an exception leaves it false, and
    // the balance stored here is used with that doubt attached. A rider without an account counts
    // as carrying 0.
    bool isSure = false;
    try {
        isSure = co_await endsWithin(8000, providers.get<RestaurantDataRepository>()->sync(restaurantId));
    } catch (const AppException &) {         // then as it is known here
    }
    co_return co_await database->read([=](Tx &tx) {
        const auto account = riderAccountOf(allRecords<MoneyAccount>(tx, restaurantId), riderId);
        return CashWithRider{.paise = account ? account->balance : 0, .isSure = isSure};
    });
}

Task<> RidersController::take(QPointer<RidersController> self, Actor rider)
{
    const auto data = self->providers().get<RestaurantDataRepository>();
    const auto orders = self->providers().get<OrdersRepository>();
    const QString restaurantId = self->m_restaurantId;
    const Actor by = self->providers().get<SessionController>()->actor();
    const auto expected = co_await runBusy(self, QStringLiteral("One moment"), cashWith(self->providers(), restaurantId, rider.id));
    // The form needs the restaurant's currency, so it has to be there still after the wait.
    if (!expected || !self || !self->restaurant())
        co_return;
    const auto counted = co_await askForm<qint64>(self, "TakeCashSheet", new TakeCashForm(rider.name, *expected, currencySymbol(self->restaurant()->currencyCode())));
    if (!counted)
        co_return;
    // Nothing here needs self: a count once given is booked even if the page closes. The expected
    // sum goes along, the same one that the sheet showed.
    const CashCount count = co_await data->change(restaurantId, takeRidersCash, rider, *expected, *counted, by);
    orders->syncSoon(restaurantId);
    if (!self)
        co_return;
    // Nothing is added for an exact count. With 500 expected and 480 counted, the toast ends in
    // the 20 that are short.
    const QString missing = count.shortBy > 0 ? QStringLiteral(" · ") + self->money(count.shortBy) + " short" : QString();
    const QString over = count.over > 0 ? QStringLiteral(" · ") + self->money(count.over) + " over" : QString();
    showToast(self, "Took " + self->money(*counted) + " from " + rider.name + missing + over, ToastKind::Success);
}

// The expected sum is filled in beforehand, so an exact count needs no typing. At zero or below
// the field starts empty.
TakeCashForm::TakeCashForm(QString name, CashWithRider expected, QString symbol)
    : m_name(std::move(name)), m_symbol(std::move(symbol)), m_expected(expected), m_counted(expected.paise > 0 ? paiseText(expected.paise) : QString())
{
}

QString TakeCashForm::expected() const
{
    return formatPaise(m_expected.paise, m_symbol);
}

void TakeCashForm::setCounted(const QString &text)
{
    m_counted = text;
    // Typing takes back the complaint of the last save, and verdict() can judge the new text.
    m_complaint.clear();
    emit changed();
}

QString TakeCashForm::verdict() const
{
    const auto counted = parsePaise(m_counted);
    // A complaint goes before any comparison. Text that can't be read as a sum gives no verdict
    // until it is saved.
    if (!m_complaint.isEmpty() || !counted)
        return m_complaint;
    const CashCount count(m_expected, *counted);
    if (count.shortBy > 0)
        return formatPaise(count.shortBy, m_symbol) + QStringLiteral(" short · it stays on ") + m_name + QStringLiteral("’s account");
    // With 500 expected and 520 counted, the 20 are called "over" only if the sync had succeeded.
    // Otherwise the rider may have collected them since, so they come off the account.
    if (count.over > 0 && !m_expected.isSure)
        return formatPaise(count.over, m_symbol) + QStringLiteral(" more than this device knows of · it comes off ") + m_name + QStringLiteral("’s account, too");
    return count.over > 0 ? formatPaise(count.over, m_symbol) + QStringLiteral(" over · goes in as \"Rider over\"") : QStringLiteral("Exact");
}

bool TakeCashForm::warns() const
{
    const auto counted = parsePaise(m_counted);
    // Too little warns, as does a complaint; too much doesn't.
    return !m_complaint.isEmpty() || (counted && CashCount(m_expected, *counted).shortBy > 0);
}

void TakeCashForm::save()
{
    // Unreadable text becomes 0 and so meets the same complaint as a zero or negative sum. The
    // form stays unanswered, and nothing is booked.
    const qint64 counted = parsePaise(m_counted).value_or(0);
    if (counted > 0)
        return emit answered(counted);
    m_complaint = QStringLiteral("Enter the cash you counted");
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", RidersController)
TILLORA_QML_TYPE("Tillora.Pages", TakeCashForm)
#include "moc_riders_controller.cpp"
