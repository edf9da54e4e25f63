/*
 * Prepares one customer for their page and carries out what is tapped there. The getters turn the
 * customer and the restaurant into texts and maps, and give something empty or neutral while these
 * are not there. Actions that have to wait run as static coroutines with a QPointer to the
 * controller, because it can be destroyed while a dialog or a sync is under way; after a wait they
 * test that pointer before they use it again.
 */
#include "pages/customers/customer_controller.h"
#include "core/chat_link.h"
#include "core/initials.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/customers/customer_list.h"
#include "features/customers/customer_money.h"
#include "features/customers/statement.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/party_commands.h"
#include "features/orders/orders_repository.h"
#include "pages/customers/customer_money_form.h"
#include "pages/customers/place_form.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include "pages/dialogs/message_customer.h"
#include "pages/dialogs/reach_customer.h"
#include <QUrl>

QString CustomerController::initials() const
{
    return customer() ? initialsOf(customer()->name) : QString();
}

QString CustomerController::contact() const
{
    if (!customer())
        return {};
    const QString phone = customer()->phone.value_or(QString()), email = customer()->email.value_or(QString());
    // With just one of the two saved, phone + email is that one, as the other is empty.
    return phone.isEmpty() && email.isEmpty() ? QStringLiteral("No phone saved") : phone.isEmpty() || email.isEmpty() ? phone + email : phone + QStringLiteral(" · ") + email;
}

QString CustomerController::phoneOrEmail() const
{
    // Without a phone, contact() falls back to the email, or to the words that no phone is saved.
    return customer() ? customer()->phone.value_or(contact()) : QString();
}

QVariantList CustomerController::contacts() const
{
    QVariantList ways;
    const Customer *shown = customer();
    if (shown && shown->phone)
        ways << QVariantMap{{"value", "call"}, {"text", "Call"}, {"icon", "phone"}};
    // A saved phone is not enough here: the chat is offered only if chatNumberOf() can make a
    // number of it.
    if (shown && chatNumberOf(this, shown->phone))
        ways << QVariantMap{{"value", "chat"}, {"text", "WhatsApp"}, {"icon", "chat"}};
    if (shown && shown->mapsUrl())
        ways << QVariantMap{{"value", "map"}, {"text", "Map"}, {"icon", "map"}};
    return ways;
}

void CustomerController::reach(const QString &way)
{
    const Customer *shown = customer();
    if (!shown)
        return;
    const QString phone = shown->phone.value_or(QString());
    // Any way but call and chat means the map. contacts() offers only ways that have their value,
    // so the empty fallbacks matter only for a way it did not offer or a customer who changed
    // since.
    const QUrl link = way == u"call" ? QUrl("tel:" + phone) : way == u"chat" ? chatLink(chatNumberOf(this, phone).value_or(QString()), {}) : QUrl(shown->mapsUrl().value_or(QString()));
    openOrSay(this, link);
}

QVariantMap CustomerController::balance() const
{
    if (!customer() || !restaurant())
        return {};
    const auto &[title, hint] = balanceWords(*restaurant(), *customer());
    // A positive balance is what the customer owes. Owing 30000 paise of a limit of 50000 leaves
    // 20000; a negative balance makes what is left larger than the limit.
    const qint64 owed = customer()->balance, limit = customer()->creditLimit, left = limit - owed;
    QVariantMap all{{"title", title}, {"hint", hint}, {"amount", money(std::abs(owed))}, {"sign", owed > 0 ? 1 : owed < 0 ? -1 : 0}, {"limit", QString()}};
    // Without a limit the keys used, over and left are missing and limit stays empty, so a reader
    // has to look at limit first.
    if (limit > 0) {
        // Clamping keeps the share between 0 and 1: 30000 of 50000 is 0.6, a negative balance
        // gives 0, and anything past the limit 1. The check above rules out dividing by zero.
        all["used"] = double(std::clamp<qint64>(owed, 0, limit)) / double(limit);
        all["over"] = left <= 0;
        all["left"] = left <= 0 ? QStringLiteral("Over the limit") : money(left) + " left";
        all["limit"] = "Limit " + money(limit);
    }
    return all;
}

QVariantList CustomerController::actions() const
{
    // Indexed by the number of the action's mode, so order and length have to follow
    // CustomerMoneyMode.
    static const char *const icons[] = {"cash", "moneyOut", "adjust"};
    QVariantList all;
    if (customer() && restaurant())
        for (const CustomerMoneyAction &action : customerMoneyActions(*restaurant(), *customer()))
            all << QVariantMap{{"value", int(action.mode)}, {"text", action.label}, {"icon", icons[int(action.mode)]}};
    return all;
}

QVariantList CustomerController::details() const
{
    QVariantList all;
    const Customer *shown = customer();
    if (!shown)
        return all;
    // A field the customer lacks gets no row. Only the two days of the year fill in soon.
    const auto add = [&](const char *icon, const char *label, const std::optional<QString> &value, const QString &soon = {}) {
        if (value)
            all << QVariantMap{{"icon", icon}, {"label", label}, {"value", *value}, {"soon", soon}};
    };
    const auto addDay = [&](const char *icon, const char *label, const std::optional<DayOfYear> &day) {
        if (day)
            add(icon, label, day->label(), soonLabel(*day, today()));
    };
    add("phone", "Phone", shown->phone);
    add("mail", "Email", shown->email);
    add("home", "Address", shown->address);
    // The coordinates are taken from place(), so both spots word them alike.
    if (shown->location)
        add("place", "Location", place().value("detail").toString());
    addDay("birthday", "Birthday", shown->birthday);
    addDay("anniversary", "Anniversary", shown->anniversary);
    add("document", "GSTIN", shown->gstin);
    add("note", "Note", shown->note);
    return all;
}

QVariantMap CustomerController::place() const
{
    const Customer *shown = customer();
    // A pin goes before a link when both are saved. The state runs from 2 for a pin through 1 for
    // a link alone to 0 for neither.
    if (shown && shown->location)
        return {{"state", 2}, {"title", "Pin set"}, {"detail", latLngText(*shown->location).replace(',', QStringLiteral(", "))}};
    if (shown && shown->mapsLink)
        return {{"state", 1}, {"title", "Map link only"},
                {"detail", "No exact pin for distance and the rider. Ask them to share their location, or pick it on the map."}};
    return {{"state", 0}, {"title", "No location"}, {"detail", "Ask them to share their location, or pick it on the map."}};
}

bool CustomerController::hasMore() const
{
    return sentEntries().size() > most();
}

void CustomerController::refresh()
{
    // Launched and not awaited: the reload below shows what is here already, without waiting for
    // the sync to end.
    launch(syncAll(this));
    reloadAll();
}

Task<> CustomerController::syncAll(QPointer<CustomerController> self)
{
    // All that is needed from the controller is taken before the first wait, so self is not
    // touched once it may be gone.
    const QString restaurantId = self->m_restaurantId;
    const auto orders = self->providers().get<OrdersRepository>();       // points come with them
    // Null for those who see the statement; for them only the orders are synced here.
    const auto data = self->seesStatement() ? nullptr : self->providers().get<RestaurantDataRepository>();
    try {
        // If this throws an AppException, the data sync below is skipped as well.
        co_await orders->sync(restaurantId);
        if (data)
            co_await data->sync(restaurantId);
    } catch (const AppException &) {         // the page shows what is here
    }
}

void CustomerController::act(int mode)
{
    launch(moveMoney(this, mode));
}

Task<> CustomerController::moveMoney(QPointer<CustomerController> self, int mode)
{
    if (!self->customer() || !self->restaurant())
        co_return;
    // The mode is the number that actions() gave out as the value.
    const auto form = new CustomerMoneyForm(*self->restaurant(), *self->customer(), CustomerMoneyMode(mode));
    // The wait stands first in the condition, so self is tested after the dialog has ended and not
    // before.
    if (co_await askForm<bool>(self, "CustomerMoneyDialog", form) && self)
        self->reload(true);
}

void CustomerController::askWhere()
{
    if (customer() && restaurant())
        launch(requestLocation(this, *restaurant(), customer()->id, customer()->name, customer()->phone));
}

void CustomerController::pickPlace()
{
    launch(pin(this));
}

Task<> CustomerController::pin(QPointer<CustomerController> self)
{
    if (!self->customer())
        co_return;
    // Remembered before the dialog opens, so the pin goes to the customer it was asked for, even
    // if the page shows another by then.
    const QString id = self->customerId();
    const auto picked = co_await askPlace(self, self->m_restaurantId, "Pin for " + self->name(), self->customer()->location);
    if (!picked || !self)
        co_return;
    const auto data = self->providers().get<RestaurantDataRepository>();
    co_await data->change(self->m_restaurantId, placeCustomer, id, picked->place, picked->address);
    // The change above no longer needs the controller once it has begun; only the toast does, so
    // the pointer is tested again.
    if (self)
        showToast(self, QStringLiteral("Location saved"), ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", CustomerController)
#include "moc_customer_controller.cpp"
