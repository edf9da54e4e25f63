/*
 * Turns the session, the sync status and the live data of the active restaurant into what the
 * shell shows. A change of the session goes to showAccount, which swaps the live sources when the
 * restaurant is another one and then rebuilds both lists. Changes of tables or ratings renew only
 * the places and their badges, and changes of connection or sync only the sync entry. The live
 * sources and the restaurant have to be set before the places are shown, because showPlaces uses
 * them unchecked.
 */
#include "windows/shell/shell_controller.h"
#include "core/widgets/qml_type.h"
#include "features/account/place_text.h"
#include "features/desktop/desktop_toasts.h"
#include "features/home/reminders.h"
#include "platform/connectivity.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"
#include "pages/shell/news.h"
#include "pages/shell/restaurant_switch.h"
#include "pages/shell/new_riders.h"
#include "pages/shell/unprinted_news.h"

QVariant DestinationRows::data(const QModelIndex &index, int role) const
{
    // The row is not checked, so the index must be a valid one of this model.
    const DestinationRow &row = rows()[size_t(index.row())];
    switch (role) {
    case Id: return row.destination.id;
    case Label: return row.destination.label;
    case IconName: return row.destination.icon;
    // The row holds the name of the page; QML gets the address of its file.
    case Page: return pageNamed(row.destination.page);
    case Group: return row.destination.group;
    case Badge: return row.badge;
    }
    return {};
}

QHash<int, QByteArray> DestinationRows::roleNames() const
{
    return {{Id, "placeId"}, {Label, "label"}, {IconName, "iconName"}, {Page, "page"}, {Group, "group"}, {Badge, "badge"}};
}

bool DestinationRows::has(const QString &id) const
{
    return std::ranges::any_of(rows(), [&](const DestinationRow &row) { return row.destination.id == id; });
}

QString DestinationRows::hasOrFirst(const QString &id) const
{
    // With places "home" and "orders", "orders" stays and "menu" becomes "home". An empty list
    // gives the id back unchanged, as there is nothing to fall back on.
    return has(id) || rows().empty() ? id : rows().front().destination.id;
}

void ShellController::start()
{
    m_session = providers().get<SessionController>();
    m_syncing = providers().get<SyncController>();
    connect(m_session.get(), &SessionController::changed, this, &ShellController::showAccount);
    connect(m_syncing.get(), &SyncController::changed, this, &ShellController::showSync);
    connect(providers().get<Connectivity>().get(), &Connectivity::changed, this, &ShellController::showSync);
    // The signals tell only of later changes, so the present account is shown once by hand.
    showAccount();
    showNews(this, providers());
    providers().get<Reminders>();                      // told from here on
    connect(providers().get<DesktopToasts>().get(), &DesktopToasts::tapped, this, &ShellController::go);
    if (!m_syncing->syncedWithin())
        syncNow();
}

void ShellController::showAccount()
{
    const auto *signedIn = m_session->state() ? std::get_if<SignedIn>(&*m_session->state()) : nullptr;
    if (!signedIn)
        return;   // the program leaves the shell at once
    const Restaurant &active = signedIn->activeRestaurant();
    // At the first call there is no restaurant yet, so its id is empty and the sources are set up
    // here too.
    if (restaurantId() != active.id) {   // nothing of one restaurant stays open in another
        // Emptying the lists and the current place first makes the new restaurant start at its
        // first place, and keeps showDestinations from reporting a lost right.
        m_places.show({});
        m_settings.show({});
        m_current.clear();
        m_unsynced = unsyncedProvider(providers(), active.id);
        connect(m_unsynced.get(), &LiveBase::changed, this, &ShellController::showSync, Qt::UniqueConnection);   // it may come back
        m_tables = tablesProvider(providers(), active.id);
        connect(m_tables.get(), &LiveBase::changed, this, &ShellController::showPlaces, Qt::UniqueConnection);
        m_ratings = guestFeedbackProvider(providers(), active.id);
        connect(m_ratings.get(), &LiveBase::changed, this, &ShellController::showPlaces, Qt::UniqueConnection);
        launch(seeToUnprinted(this, providers(), active));
        seeToNewRiders(this, providers(), active);
    }
    // Set after the comparison above, which needs the old one, and on each call, since rights or
    // the name can change while the id stays.
    m_restaurant = active;
    emit accountChanged();   // first: the pages that come with their places ask which restaurant it is
    showDestinations();
    showSync();
}

static std::vector<DestinationRow> asRows(std::vector<Destination> places)
{
    std::vector<DestinationRow> rows;
    for (Destination &place : places)
        rows.push_back({.destination = std::move(place)});
    return rows;
}

// With how much is going on in each.
void ShellController::showPlaces()
{
    std::vector<DestinationRow> rows = asRows(destinationsFor(*m_restaurant));
    const TableStates tables = m_tables->valueOr({});
    for (DestinationRow &row : rows) {
        // Joined tables are not counted: two running tables and one joined to them make 2.
        if (row.destination.id == "orders")
            row.badge = int(std::ranges::count_if(tables, [](const TableState &state) { return std::holds_alternative<RunningTable>(state); }));
        else if (row.destination.id == "feedback")           // only of whoever may handle it
            row.badge = int(std::ranges::count(m_ratings->valueOr({}), FeedbackStatus::Fresh, &GuestFeedback::status));
    }
    m_places.show(std::move(rows));
}

void ShellController::showDestinations()
{
    // Comes first, because the checks below ask the new list whether the current place is still in
    // it.
    showPlaces();
    m_settings.show(asRows(settingsEntriesFor(*m_restaurant)));
    // Only someone who was at a place that has now gone is told; at the start and after a switch
    // m_current is empty.
    if (!m_current.isEmpty() && !m_places.has(m_current))
        showToast(this, QStringLiteral("The owner has changed what you may do here."));
    m_current = m_places.hasOrFirst(m_current);
    m_setting = m_settings.hasOrFirst(m_setting);
    emit placesChanged();
    emit currentChanged();
    emit settingChanged();
}

void ShellController::showSync()
{
    const bool online = providers().get<Connectivity>()->isOnline();
    const SyncEntry now = syncEntryFor(m_syncing->status(), online, m_unsynced ? m_unsynced->valueOr({}) : Unsynced());
    // Several sources call this, often with nothing new to see, so an equal entry sends no signal.
    if (now == m_sync)
        return;
    m_sync = now;
    emit syncChanged();
}

QString ShellController::place() const
{
    return m_restaurant ? roleLabel(m_restaurant->role) + " · " + placeText(*m_restaurant) : QString();
}

QVariantList ShellController::restaurants() const
{
    // The session is set in start(), and QML may read the property before that.
    return m_session ? restaurantsOf(*m_session) : QVariantList();
}

bool ShellController::canAddRestaurant() const
{
    const QVariantList all = restaurants();
    // Offered only to someone who already owns a restaurant, and only where the page for it
    // exists.
    return !pageNamed("WinOnboardingPage").isEmpty() && std::ranges::any_of(all, [](const QVariant &r) { return r.toMap().value("owned").toBool(); });
}

QVariantList ShellController::searchEntries() const
{
    QVariantList entries;
    for (const DestinationRow &row : m_places.rows())
        entries << QVariantMap{{"title", row.destination.label}, {"kind", "Page"}, {"destination", row.destination.id}, {"setting", ""}};
    // A setting leads to the "settings" place and carries its own id besides: "Printers" has the
    // destination "settings" and the setting "printers".
    for (const DestinationRow &row : m_settings.rows())
        entries << QVariantMap{{"title", row.destination.label}, {"kind", "Settings"}, {"destination", "settings"}, {"setting", row.destination.id}};
    return entries;
}

void ShellController::go(const QString &id)
{
    if (!m_places.has(id))
        return;
    // Choosing the current place again changes no property, so a signal of its own tells the page.
    if (id == m_current) {
        emit returned();
        return;
    }
    m_current = id;
    emit currentChanged();
}

void ShellController::openSetting(const QString &id)
{
    // Set before the move, so that the settings page finds the right entry when it opens. An id
    // that is not offered gives the first entry.
    m_setting = m_settings.hasOrFirst(id);
    emit settingChanged();
    // Calling go() while already there would emit returned() as well and take the page back to its
    // start.
    if (m_current != "settings")
        go("settings");
}

void ShellController::syncNow()
{
    const bool isOnline = providers().get<Connectivity>()->isOnline();
    if (const QString waiting = m_unsynced ? m_unsynced->valueOr({}).stranded : QString(); !waiting.isEmpty())
        showToast(this, (isOnline ? QString() : QStringLiteral("You are offline. What you do now is saved on this PC and syncs when you are back online. ")) + waiting);
    if (isOnline)
        launch(m_syncing->syncNow());
}

void ShellController::switchRestaurant(const QString &id)
{
    // The leading colons are needed: without them the name would mean this method itself.
    launch(::switchRestaurant(this, m_session, id));
}

void ShellController::addRestaurant()
{
    launch(::addRestaurant(this));
}

void ShellController::signOut()
{
    launch(askAndSignOut(this, providers()));
}

TILLORA_QML_TYPE("Tillora.Windows", ShellController)
#include "moc_shell_controller.cpp"
