/*
 * Fills the home page of a restaurant: the day's takings, the latest bills, guests who wait,
 * printer trouble and the state of syncing. Changes of session, connectivity and printers lead to
 * update, which takes the active restaurant, has followRestaurantAndDay renew the live sources
 * where restaurant or day differ, rebuilds the cached bills and orders and emits changed. The
 * getters then compute from those sources when they are read. The sources are set only once
 * someone is signed in. Syncing and the choice of a saved cart run as coroutines that may outlast
 * the page, and so hold it by QPointer.
 */
#include "pages/home/home_board.h"
#include "core/business_day.h"
#include "core/minutes.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/billing/billing_settings.h"
#include "features/orders/bill_documents.h"
#include "features/orders/older_days.h"
#include "features/printing/printer_health.h"
#include "features/selling/bill_flow.h"
#include "features/tables/running_tables.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/tables/guest_orders_form.h"
#include "pages/widgets/tint.h"
#include "platform/connectivity.h"

// update takes this many bills from the front of m_bills, so the order of that list decides which
// ones count as latest.
static constexpr qsizetype mostRecent = 5;

void HomeBoard::start()
{
    connect(providers().get<SessionController>().get(), &SessionController::changed, this, &HomeBoard::update);
    // The sync status goes into nothing that update builds, and cloud reads it afresh, so changed
    // alone is enough here.
    connect(providers().get<SyncController>().get(), &SyncController::changed, this, &HomeBoard::changed);
    connect(providers().get<Connectivity>().get(), &Connectivity::changed, this, &HomeBoard::update);
    followMinutes();
    update();
}

void HomeBoard::followRestaurantAndDay()
{
    const int day = today();
    // Both exchanges are done before the || below. Written inside it, a change of restaurant would
    // skip the one for the day, and the next update could take the same day for a new one.
    const bool isOther = std::exchange(m_followed, m_restaurantId) != m_restaurantId, isOtherDay = std::exchange(m_day, day) != day;
    if (isOther || isOtherDay) {
        follow(m_bills, billsOfDayProvider(providers(), m_restaurantId, day));
        follow(m_carts, heldCartsProvider(providers(), *restaurant()));
    }
    if (!isOther)
        return;
    follow(m_allOrders, qrOrdersProvider(providers(), m_restaurantId));
    follow(m_calls, callsProvider(providers(), m_restaurantId));
    follow(m_floor, floorProvider(providers(), m_restaurantId));
    follow(m_tables, tablesProvider(providers(), m_restaurantId));
    follow(m_unsent, unsyncedProvider(providers(), m_restaurantId));
    follow(m_isFetched, ordersFetchedProvider(providers(), m_restaurantId));
    // If the old watch is still held elsewhere, the printers of the former restaurant would go on
    // calling update without this.
    if (m_printers)
        m_printers->disconnect(this);
    m_printers = PrinterHealth::watch(providers(), m_restaurantId);
    connect(m_printers.get(), &PrinterHealth::changed, this, &HomeBoard::update);
}

// That of now, however long the page has been open.
int HomeBoard::today() const
{
    return businessDay(providers().get<Clock>()->now(), restaurant()->dayStartMinutes());
}

void HomeBoard::update()
{
    const SignedIn *signedIn = providers().get<SessionController>()->whoIsSignedIn();
    if (!signedIn)
        return;                              // the program leaves this page at once
    m_restaurantId = signedIn->activeRestaurant().id;
    // Must come before the lines below: it points m_bills, m_floor and the rest at this
    // restaurant, and on the first run they are not set until then.
    followRestaurantAndDay();
    const QString symbol = currencySymbol(restaurant()->currencyCode()), tokenPrefix = BillingSettings::of(*restaurant()).tokenPrefix;
    std::vector<BillRow> latest;
    const SeatedBills places = placesOfBills(*m_tables, *m_floor);
    for (const Bill &bill : m_bills->first(mostRecent))
        latest.push_back(billRowOf(atItsTable(bill, places), symbol, tokenPrefix));
    m_recent.show(std::move(latest));
    // Someone who may not bill gets an empty list, so waiting counts no orders for them. Which
    // orders still wait is judged at the time of this update, not when the page reads them.
    m_orders = restaurant()->canBill() ? stillWaiting(*m_allOrders, providers().get<Clock>()->seconds()) : QList<QrOrder>();
    arrange();
    emit changed();
}

// From paise to whole units and back, so the result is a multiple of 100: 12300 becomes 123 and
// then 12300 again. What becomes of a remainder is up to shareOf.
static qint64 inWholeUnits(qint64 paise)
{
    return shareOf(paise, 1, 100) * 100;
}

QString HomeBoard::sales() const
{
    // Nothing without a restaurant, dots while the orders are still being fetched, so that half a
    // day isn't read as the takings, and else the sum.
    return !restaurant() ? QString() : isFetching() ? QStringLiteral("…") : money(inWholeUnits(summarise(*m_bills).sum));
}

QString HomeBoard::averageBill() const
{
    return restaurant() ? money(inWholeUnits(summarise(*m_bills).average)) : QString();
}

int HomeBoard::billCount() const
{
    return int(summarise(*m_bills).count);
}

// Takes the ids of the tables whose call still waits at the moment of reading, and looks up their
// names on the floor. They sort as text, so "T10" comes before "T2".
QStringList HomeBoard::calling() const
{
    QStringList tables;
    for (const QString &tableId : stillWaiting(*m_calls, providers().get<Clock>()->seconds()).keys())
        tables << m_floor->nameOf(tableId);
    tables.sort();
    return tables;
}

QString HomeBoard::waiting() const
{
    return guestsText(m_orders.size(), calling());
}

QString HomeBoard::printerProblem() const
{
    // m_printers is null until the first update with someone signed in.
    return m_printers ? QStringList(m_printers->problems().values()).join('\n') : QString();
}

bool HomeBoard::isOnline() const
{
    return providers().get<Connectivity>()->isOnline();
}

QVariantMap HomeBoard::cloud() const
{
    // Empty until followRestaurantAndDay has run, and until then there is no m_unsent to read.
    if (m_followed.isEmpty())
        return {};
    const SyncStatus &status = providers().get<SyncController>()->status();
    // The device's own connection outranks the last phase, which may still say Synced after the
    // network has gone.
    const SyncPhase phase = isOnline() ? status.phase : SyncPhase::Offline;
    const auto shown = [](const char *icon, Tint::Kind tone, const QString &text) { return QVariantMap{{"icon", icon}, {"tone", tone}, {"text", text}}; };
    // Unsent changes take the place of the two calm phases only; while syncing, offline or failed,
    // that phase is shown. A stranded text outranks the count. Else 1 gives "1 change is waiting"
    // and 3 gives "3 changes are waiting".
    if (const qint64 count = m_unsent->count; count > 0 && (phase == SyncPhase::Synced || phase == SyncPhase::Idle))
        return shown("unsent", Tint::Warning, !m_unsent->stranded.isEmpty() ? m_unsent->stranded
                                              : QStringLiteral("%1 %2 waiting to sync. Tap to sync now.").arg(count).arg(count == 1 ? "change is" : "changes are"));
    switch (phase) {
    case SyncPhase::Idle: return shown("synced", Tint::Neutral, "Not synced yet. Tap to sync now.");
    case SyncPhase::Syncing: return shown("syncing", Tint::Neutral, QStringLiteral("Syncing…"));
    case SyncPhase::Synced: return shown("synced", Tint::Neutral, "Synced. Tap to sync now.");
    case SyncPhase::Offline: return shown("offline", Tint::Warning, "Offline");
    case SyncPhase::BilledTwice: return shown("warning", Tint::Warning, status.error.value_or(QString()));
    case SyncPhase::Failed: break;
    }
    return shown("syncFailed", Tint::Danger, status.error.value_or("Sync failed. Tap to try again."));
}

void HomeBoard::begin(int type)
{
    if (may("bill", "make bills"))
        emit beginning(type);
}

void HomeBoard::openSavedCarts()
{
    // The page goes in as a parameter, which the coroutine keeps in its frame. A capture would
    // belong to the lambda, which is gone after this statement while the coroutine may still wait.
    launch([](QPointer<HomeBoard> self) -> Task<> {
        const auto held = co_await askHeldCart(self, *self->restaurant());
        if (held && self)
            emit self->billing(QVariant::fromValue(BillStart{.held = held}));
    }(this));
}

void HomeBoard::reviewOrders()
{
    launch(reviewGuestOrders(this, *restaurant()));
}

void HomeBoard::tellOfPrinters()
{
    showToast(this, printerProblem(), ToastKind::Error);
}

void HomeBoard::checkPrinters()
{
    if (m_printers && !m_printers->isOk())
        ::launch("Looking at the printers", m_printers->check());
}

void HomeBoard::tellOfBills(const SyncStatus &status)
{
    showToast(this, status.error.value_or(QString()), ToastKind::Info, "Billed twice");
}

void HomeBoard::syncNow()
{
    // Decided in this order: offline nothing is tried, a bill made twice is explained instead of
    // syncing, and otherwise a sync starts unless one from this page still runs. trimmed takes off
    // the last space when stranded is empty.
    if (!isOnline())
        showToast(this, QStringLiteral("You are offline. Everything you do is saved on this device and syncs when you are back online. ").append(m_unsent->stranded).trimmed());
    else if (const SyncStatus &status = providers().get<SyncController>()->status(); status.phase == SyncPhase::BilledTwice)
        tellOfBills(status);                             // whose icon has no room for it
    else if (!m_isSyncing)
        launch(syncAndTell(this));
}

Task<> HomeBoard::syncAndTell(QPointer<HomeBoard> self)
{
    // Marks the page as syncing while the coroutine runs, which is how syncNow knows not to start
    // another.
    const auto busy = during(self, &HomeBoard::m_isSyncing);
    const auto syncing = self->providers().get<SyncController>();
    // Copied before the sync, which may replace the status. It is told first, and below it decides
    // whether a good end needs a toast.
    const QString problem = syncing->status().phase == SyncPhase::Failed ? syncing->status().error.value_or(QString()) : QString();
    showToast(self, problem.isEmpty() ? QStringLiteral("Syncing…") : problem, problem.isEmpty() ? ToastKind::Info : ToastKind::Error);
    co_await syncing->syncNow();
    if (!self)
        co_return;
    const SyncStatus &status = syncing->status();
    const qint64 unsent = self->m_unsent->count;
    // The first case that fits wins. With the phase still Syncing none does, and the opening toast
    // is all that is said. What is left unsent is told by the stranded text if there is one, else
    // by number, as in "2 changes still waiting".
    if (status.phase == SyncPhase::Failed)
        showToast(self, status.error.value_or("Sync failed. Try again."), ToastKind::Error);
    else if (status.phase == SyncPhase::BilledTwice)
        self->tellOfBills(status);
    else if (status.phase == SyncPhase::Offline)
        showToast(self, "Could not reach the server. Your changes are saved on this device and sync when you are back online.");
    else if (status.phase != SyncPhase::Syncing && unsent == 0 && !problem.isEmpty())
        co_return;                              // why the icon was red still stands there
    else if (status.phase != SyncPhase::Syncing && unsent == 0)
        showToast(self, "All synced. Everything is up to date.", ToastKind::Success);
    else if (status.phase != SyncPhase::Syncing && !self->m_unsent->stranded.isEmpty())
        showToast(self, self->m_unsent->stranded);
    else if (status.phase != SyncPhase::Syncing)
        showToast(self, QStringLiteral("%1 %2 still waiting to sync. They will go with the next sync.").arg(unsent).arg(unsent == 1 ? "change" : "changes"));
}

TILLORA_QML_TYPE("Tillora.Pages", HomeBoard)
#include "moc_home_board.cpp"
