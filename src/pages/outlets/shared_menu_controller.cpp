/*
 * Edits the settings of the shared menu, previews and publishes it, or ends the sharing. The
 * choices are a draft in m_menu, which begin() fills once after the first successful load;
 * m_stored is what the draft is compared with. The setters go through change(), which drops a
 * preview that no longer fits. Previewing and publishing both go through run(), which stores
 * changed settings before it asks for the changes, as publishMenu() is given none itself.
 */
#include "pages/outlets/shared_menu_controller.h"
#include "core/minutes.h"
#include "core/widgets/qml_type.h"
#include "features/data/restaurant_data_repository.h"
#include "features/outlets/outlets_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/notices.h"

namespace {

QString counted(qint64 count, const char *one, const char *many)
{
    return QString::number(count) + ' ' + (count == 1 ? one : many);
}

// Counts whole minutes: 59 seconds are "just now", 119 minutes are "1 h ago", and from 24 hours on
// the date stands there. A time ahead of this device's clock gives a negative number and so also
// "just now".
QString agoText(const QDateTime &time, const QDateTime &now)
{
    const qint64 minutes = time.secsTo(now) / 60;
    if (minutes < 1)
        return QStringLiteral("just now");
    if (minutes < 60)
        return QStringLiteral("%1 min ago").arg(minutes);
    return minutes < 24 * 60 ? QStringLiteral("%1 h ago").arg(minutes / 60) : time.toString(u"d/M/yyyy");
}

// The order in which somebody ticked them says nothing.
bool isSame(SharedMenu one, SharedMenu other)
{
    one.followers.sort();
    other.followers.sort();
    return one == other;
}

}

void SharedMenuController::start()
{
    connect(providers().get<OutletsRepository>().get(), &OutletsRepository::changed, this, &SharedMenuController::update);
    // The text of published() grows old with the clock, even when no data changes.
    followMinutes();
}

// What is chosen here begins with what is stored now, and then is the person's.
void SharedMenuController::begin()
{
    const auto &owned = providers().get<OutletsRepository>()->owned();
    // Each successful load ends up here. Without the test of m_isReady a later refresh would
    // overwrite choices that aren't stored yet.
    if (!owned || m_isReady)
        return;
    m_isReady = true;
    m_menu = owned->chain.menu;
    // True when no master is stored, or one that isn't among the owned outlets. Then this outlet
    // is proposed as the master and all others as its followers.
    const bool isNew = !outletWith(m_menu.master);
    if (isNew)
        m_menu.master = m_restaurantId;
    // The followers are rebuilt from the owned outlets, which drops ids that are no longer among
    // them and keeps the master from following itself. With outlets A, B and C, master A and
    // stored followers C and X, only C remains.
    const QStringList stored = std::exchange(m_menu.followers, {});
    for (const Outlet &outlet : owned->outlets)
        if (outlet.id != m_menu.master && (isNew || stored.contains(outlet.id)))
            m_menu.followers << outlet.id;
    // Taken after the proposal and the tidying, so that these don't count as unsaved changes of
    // the person.
    m_stored = m_menu;
}

void SharedMenuController::refresh()
{
    launch(load(this));
}

Task<> SharedMenuController::load(QPointer<SharedMenuController> self)
{
    QString error;
    try {
        co_await self->providers().get<OutletsRepository>()->loadOwned();
    } catch (...) {
        error = messageOf(std::current_exception()) + " The shared menu needs the internet.";
    }
    if (!self)
        co_return;
    // After a failure the choices stay as they were and the message stands beside them; if it was
    // the first load, the page isn't ready yet.
    self->m_error = error;
    if (error.isEmpty())
        self->begin();
    emit self->changed();
}

const Outlet *SharedMenuController::outletWith(const QString &id) const
{
    const auto &owned = providers().get<OutletsRepository>()->owned();
    // Both branches need the same type, so an empty iterator stands in while nothing is loaded.
    // The next line tests owned first and never compares that one. The result points into the
    // repository's list, so don't keep it across a co_await.
    const auto found = owned ? std::ranges::find(owned->outlets, id, &Outlet::id) : QList<Outlet>::const_iterator();
    return owned && found != owned->outlets.end() ? &*found : nullptr;
}

QVariantList SharedMenuController::outlets() const
{
    QVariantList choices;
    const auto &owned = providers().get<OutletsRepository>()->owned();
    for (const Outlet &outlet : owned ? owned->outlets : QList<Outlet>())
        choices << QVariantMap{{"value", outlet.id}, {"text", outlet.name}};
    return choices;
}

void SharedMenuController::change(SharedMenu menu)
{
    // run() works with a copy of the settings. A change during that time would leave the page with
    // a preview and a stored state that belong to other choices.
    if (m_busy)
        return;
    m_menu = std::move(menu);
    m_preview.clear();
    emit changed();
}

void SharedMenuController::setMaster(const QString &outletId)
{
    SharedMenu menu = m_menu;
    menu.master = outletId;
    // The new master can't follow itself. The former one isn't made a follower: from master A with
    // B and C, choosing B gives master B with C alone.
    menu.followers.removeAll(outletId);
    change(menu);
}

void SharedMenuController::setFollows(const QString &outletId, bool follows)
{
    SharedMenu menu = m_menu;
    // Removing it first keeps an outlet from being listed twice when it is ticked again.
    menu.followers.removeAll(outletId);
    if (follows)
        menu.followers << outletId;
    change(menu);
}

void SharedMenuController::setKeepsPrices(bool keeps)
{
    SharedMenu menu = m_menu;
    menu.keepsPrices = keeps;
    change(menu);
}

void SharedMenuController::setCopiesItems(bool copies)
{
    SharedMenu menu = m_menu;
    menu.copiesItems = copies;
    change(menu);
}

QVariantList SharedMenuController::preview() const
{
    QVariantList rows;
    for (const MenuChanges &changes : m_preview) {
        QStringList parts;
        // Counts of zero are left out, so 2 added and 1 removed read "add 2 · remove 1".
        for (const auto &[what, count] : {std::pair("add ", changes.added), {"update ", changes.changed}, {"remove ", changes.removed}})
            if (count > 0)
                parts << what + QString::number(count);
        if (changes.categories > 0)
            parts << counted(changes.categories, "category", "categories");
        if (changes.items > 0)
            parts << counted(changes.items, "stock item", "stock items");
        const Outlet *outlet = outletWith(changes.outletId);
        rows << QVariantMap{{"text", outlet ? outlet->name : changes.outletId}, {"detail", parts.join(" · ")},
                            {"value", changes.dishes() + changes.categories == 0 ? QStringLiteral("Up to date") : counted(changes.dishes(), "dish", "dishes")}};
    }
    return rows;
}

QString SharedMenuController::published() const
{
    const auto &owned = providers().get<OutletsRepository>()->owned();
    // The stored date belongs to the stored master. Once another one is chosen here, it would say
    // something wrong about that outlet.
    if (!owned || !owned->chain.publishedAt || owned->chain.menu.master != m_menu.master)
        return {};
    const QString by = owned->chain.publishedBy;
    return "Last published " + agoText(*owned->chain.publishedAt, providers().get<Clock>()->now()) + (by.isEmpty() ? QString() : " by " + by) + '.';
}

bool SharedMenuController::isUnsaved() const
{
    return !m_busy && !isSame(m_menu, m_stored);
}

bool SharedMenuController::canStop() const
{
    const auto &owned = providers().get<OutletsRepository>()->owned();
    // Goes by what is stored, not by the draft: a master that is merely proposed here shares
    // nothing that could be stopped.
    return owned && !owned->chain.menu.master.isEmpty();
}

// Settings are stored first where they were changed. What this device has changed in the master's menu goes out with the rest.
Task<> SharedMenuController::run(QPointer<SharedMenuController> self, bool dryRun)
{
    const auto busy = during(self, &SharedMenuController::m_busy);
    const auto outlets = self->providers().get<OutletsRepository>();
    const auto data = self->providers().get<RestaurantDataRepository>();
    // Settings, id and repositories are taken before the first wait, since self may be null after
    // it. The work then goes on to its end even if the page is closed.
    const SharedMenu menu = self->m_menu;
    const QString here = self->m_restaurantId;
    if (menu.master == here)
        co_await data->sync(here);
    // Compared with the repository and not with m_stored, because a proposal from begin() equals
    // m_stored without having been sent. This also happens for a preview, so asking for one stores
    // the settings.
    if (!outlets->owned() || !isSame(outlets->owned()->chain.menu, menu))
        co_await outlets->setSharedMenu(menu);
    if (self)
        self->m_stored = menu;
    const QList<MenuChanges> changes = co_await outlets->publishMenu(dryRun);
    // Neither is waited for, and both happen even if the page is gone: the outlets are read again,
    // and a sync is asked for if this outlet is one of the followers.
    if (!dryRun) {
        ::launch("outlets", outlets->loadOwned());
        if (menu.followers.contains(here))
            data->syncSoon(here);
    }
    if (!self)
        co_return;
    // Once published, the counts of a preview have been carried out and would mislead.
    self->m_preview = dryRun ? changes : QList<MenuChanges>();
    qint64 total = 0;
    for (const MenuChanges &outlet : changes)
        total += outlet.dishes();
    if (!dryRun)
        showToast(self, total == 0 ? QStringLiteral("Every outlet already has this menu") : "Menu published: " + counted(total, "dish change", "dish changes"), ToastKind::Success);
    QStringList uncounted;
    // A dry run has made no stock items yet, so it goes through an empty list and warns of
    // nothing.
    for (const MenuChanges &outlet : dryRun ? QList<MenuChanges>() : changes)
        if (const Outlet *at = self->outletWith(outlet.outletId); at && outlet.items > 0)
            uncounted << counted(outlet.items, "stock item is", "stock items are") + " new at " + at->name + ". Count them there (Inventory → Count stock); until then its dishes show as out of stock.";
    if (!uncounted.isEmpty())
        showWarning(self, "new stock items", uncounted.join('\n'));
}

void SharedMenuController::showPreview()
{
    if (canPublish())
        launch(run(this, true));
}

void SharedMenuController::publish()
{
    if (canPublish())
        launch(askAndPublish(this));
}

Task<> SharedMenuController::askAndPublish(QPointer<SharedMenuController> self)
{
    // Used up in the text of the question before the wait, as the pointer leads into the
    // repository's list.
    const Outlet *master = self->outletWith(self->m_menu.master);
    const Confirmation question{.title = "Publish the menu?",
                                .message = "The categories and dishes of " + (master ? master->name : "the master") + " go to " + counted(self->m_menu.followers.size(), "outlet", "outlets")
                                    + ". Their own dishes stay. Their devices get it on their next sync.",
                                .confirmLabel = "Publish"};
    // The order matters: self is tested after the answer, when the page may be gone.
    if (co_await askToConfirm(self, question) && self)
        co_await run(self, false);
}

void SharedMenuController::stop()
{
    if (canStop() && !m_busy)
        launch(askAndStop(this));
}

Task<> SharedMenuController::askAndStop(QPointer<SharedMenuController> self)
{
    const Confirmation question{.title = "Stop sharing the menu?", .message = "Every outlet keeps the menu it has now and is edited on its own from here on.",
                                .confirmLabel = "Stop sharing", .danger = true};
    if (!co_await askToConfirm(self, question) || !self)
        co_return;
    const auto busy = during(self, &SharedMenuController::m_busy);
    // An empty master is what canStop() takes as not sharing. If this throws, stopped() isn't
    // emitted and the page stays open to the person's next try.
    co_await self->providers().get<OutletsRepository>()->setSharedMenu({});
    if (self)
        emit self->stopped();
}

TILLORA_QML_TYPE("Tillora.Pages", SharedMenuController)
#include "moc_shared_menu_controller.cpp"
