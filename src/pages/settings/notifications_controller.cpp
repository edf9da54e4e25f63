/*
 * Keeps what this device is to tell its person, and applies each choice at once: it is shown,
 * stored and, on a touch device, sent to the server if it concerns the kitchen alerts. start()
 * reads the stored choices in the background and, for an owner, follows live figures from which
 * next() works out the coming reminder for the preview and the test. The choices and the figures
 * are the shared state, and the page hears of them through changed(). The coroutines hold the page
 * by a QPointer and check it again after each wait before they touch it.
 */
#include "pages/settings/notifications_controller.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/push/push_service.h"
#include "core/widgets/qml_type.h"
#include "features/account/document_kinds.h"
#include "features/desktop/desktop_toasts.h"
#include "features/home/notice_permission.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/notice_question.h"
#include "pages/shell/user_interface.h"

void NotificationsController::start()
{
    followRestaurant();
    followMinutes();
    // On a touch device nobody is asked here, so m_available keeps its initial false, and
    // isRefused() is false with it.
    if (!providers().get<UserInterface>()->isTouch())
        providers().get<Notifications>()->find(this, [this](bool isThere) {
            m_available = isThere;
            emit changed();
        });
    launch(read(this));
    if (isOwner())
        followFigures();
}

// The page may stay open overnight.
void NotificationsController::update()
{
    const int today = restaurant() ? businessDay(providers().get<Clock>()->now(), restaurant()->dayStartMinutes()) : 0;
    // exchange() stores the new day and gives back the old one, so the figures are read again once
    // per change of day and not at each update. m_figures is null for anybody but an owner.
    if (std::exchange(m_today, today) != today && m_figures)
        m_figures->refresh();
    RestaurantPage::update();
}

Task<> NotificationsController::read(QPointer<NotificationsController> self)
{
    const auto database = self->providers().get<AppDatabase>();
    // Both come from one transaction, so they belong to the same state of the database.
    const auto [alerts, prefs] = co_await database->read([](Tx &tx) { return std::pair(kitchenAlerts(tx), notifyPrefs(tx)); });
    if (!self)
        co_return;
    self->m_alerts = alerts;
    self->m_prefs = prefs;
    // Only from here on can the page tell stored choices from the defaults that the members start
    // with.
    self->m_isRead = true;
    emit self->changed();
}

// It names the time that is chosen and the sales of now, however long the page is open.
void NotificationsController::followFigures()
{
    // The reader holds its own copy of the restaurant and nothing of the page, so it can run
    // whenever the report needs it.
    const auto read = [restaurant = *restaurant()](Tx &tx) { return ownerFigures(tx, restaurant); };
    const Topics topics{docsTopic(m_restaurantId, DocKind::bill), docsTopic(m_restaurantId, DocKind::dayClose), docsTopic(m_restaurantId, "inv"), outboxTopic(m_restaurantId)};
    m_figures = LiveReport<OwnerFigures>::of(providers().get<AppDatabase>(), topics, read, ownerFiguresLast);
    connect(m_figures.get(), &LiveReportBase::changed, this, &NotificationsController::changed);
}

std::optional<PlannedReminder> NotificationsController::next() const
{
    // There is no reminder without figures, or before their first value has arrived. The
    // preferences and the clock are read at each call, so a new time shows in the preview without
    // reading the figures again.
    return m_figures && m_figures->value() ? ownerPreview(*m_figures->value(), m_prefs, providers().get<Clock>()->now()) : std::nullopt;
}

QVariantMap NotificationsController::chosen() const
{
    // What is shown is the answer for this person's role, while set() writes m_alerts.ready
    // itself.
    const ReadyAlerts food = m_alerts.readyFor(restaurant() ? restaurant()->role : QString());
    return {{"kot", m_alerts.kot}, {"food", int(food)}, {"web", m_alerts.web},
            {"on", m_prefs.on}, {"daily", m_prefs.daily}, {"dailyAt", m_prefs.dailyAt}, {"reminders", m_prefs.reminders}};
}

QVariantList NotificationsController::foodChoices() const
{
    QVariantList all;
    for (const ReadyAlerts alerts : {ReadyAlerts::All, ReadyAlerts::Mine, ReadyAlerts::Off})
        all << QVariantMap{{"value", int(alerts)}, {"text", readyAlertsLabel(alerts)}, {"help", readyAlertsHelp(alerts)}};
    return all;
}

QVariantMap NotificationsController::preview() const
{
    const auto coming = next();
    return coming ? noticePreview(*coming) : QVariantMap();
}

bool NotificationsController::wantsAny() const
{
    return (isOwner() && m_prefs.wantsAny()) || (restaurant() && m_alerts.tellAnythingTo(*restaurant()));
}

bool NotificationsController::isRefused() const
{
    return m_available && wantsAny() && !providers().get<NoticePermission>()->isGiven();
}

void NotificationsController::set(const QString &choice, const QVariant &value)
{
    // Taken before the change, while isRefused() below is asked after it: permission is requested
    // only when the first wish appears. With "kot" already wanted, switching on "web" asks
    // nothing.
    const bool wantedAny = wantsAny();
    const KitchenAlerts before = m_alerts;
    // The pointers lead into the members, so writing through one changes the choice itself. A name
    // that isn't here gives null, and whatever is neither a switch nor "food" is taken as the time
    // of the daily summary.
    const QHash<QString, bool *> switches{{"kot", &m_alerts.kot}, {"web", &m_alerts.web}, {"on", &m_prefs.on}, {"daily", &m_prefs.daily}, {"reminders", &m_prefs.reminders}};
    if (bool *const chosen = switches.value(choice))
        *chosen = value.toBool();
    else if (choice == "food")
        m_alerts.ready = ReadyAlerts(value.toInt());
    else
        m_prefs.dailyAt = value.toInt();
    emit changed();
    // The copies let the transaction finish even if the page closes or a further choice is made
    // meanwhile.
    const auto store = [alerts = m_alerts, prefs = m_prefs](Tx &tx) {
        storeKitchenAlerts(tx, alerts);
        storeNotifyPrefs(tx, prefs);
    };
    launch(providers().get<AppDatabase>()->transaction(store));
    if (m_alerts != before && providers().get<UserInterface>()->isTouch())
        launch(tellServer(this));            // which sends a phone its messages
    if (!wantedAny && isRefused())
        allow();
}

Task<> NotificationsController::tellServer(QPointer<NotificationsController> self)
{
    const auto database = self->providers().get<AppDatabase>();
    const auto api = self->providers().get<ApiClient>();
    // Copied before the first wait, so the server gets the alerts as they were at this change.
    const JsonObject alerts = self->m_alerts.toJson();
    const QString device = co_await database->transaction(&installId);
    try {
        // A failure leaves the choice on the device alone, since set() stores it in a transaction
        // of its own.
        co_await PushService::chooseAlerts(api, device, alerts);
    } catch (const std::exception &) {
        if (self)
            showToast(self, "Saved on this phone. It reaches the server when you're online.");
    }
}

void NotificationsController::allow()
{
    launch(allow(this));
}

Task<> NotificationsController::allow(QPointer<NotificationsController> self)
{
    const bool isAllowed = co_await askForNotices(self.data(), self->providers(), *self->restaurant(), self->next());
    if (!self)
        co_return;
    // Sent whatever the answer was, because isRefused() depends on the permission.
    emit self->changed();
    if (isAllowed)
        showToast(self, "Notifications are on", ToastKind::Success);
}

void NotificationsController::sendTest()
{
    const auto coming = next();
    if (!coming)
        return showToast(this, "No bills on this device yet to write one from.");
    providers().get<DesktopToasts>()->showAlways(coming->id, coming->title, coming->body, coming->opens);
    showToast(this, "Sent. Check your notifications.", ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", NotificationsController)
#include "moc_notifications_controller.cpp"
