/*
 * Edits a draft of one customer and stores it as a new record or as changes to a known one; an
 * empty m_customerId means new. A new one opens from start(), a known one from update() as soon as
 * its record is there. The location is one text field, which pasting and the map picker both fill
 * and place() and openMap() interpret. Dialogs run in coroutines that check whether the form still
 * exists after each wait.
 */
#include "pages/customers/customer_record_form.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/customers/customer_picking.h"
#include "features/customers/map_text.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/party_commands.h"
#include "features/selling/customer_removal.h"
#include "pages/customers/day_of_year_form.h"
#include "pages/customers/place_form.h"
#include "pages/dialogs/links.h"
#include "pages/widgets/choices.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QUrl>

void CustomerRecordForm::start()
{
    followRestaurant();
    follow(m_customers, customersProvider(providers(), m_restaurantId));
    // Held without being followed, as only mayRemove() looks at the points.
    m_loyalty = loyaltyProvider(providers(), m_restaurantId);
    if (!m_customerId.isEmpty())
        return;
    // The text of the search isn't lost: if it looks like a phone number it becomes the phone,
    // else the name.
    CustomerDraft draft;
    (looksLikePhone(m_firstText) ? draft.phone : draft.name) = m_firstText;
    open(draft);
}

// What is stored shows until something is typed; then only that changes.
void CustomerRecordForm::update()
{
    if (const Customer *customer = m_customers->find(m_customerId))
        open(CustomerDraft::of(*customer));
    FormOf::update();
}

QString CustomerRecordForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

QString CustomerRecordForm::labelOf(int code)
{
    const auto day = DayOfYear::fromCode(code);
    return day ? day->label() : QString();
}

QVariantList CustomerRecordForm::openings() const
{
    return choices({false, true}, [](bool paidAhead) { return paidAhead ? "Advance paid" : "They owe"; });
}

QVariantMap CustomerRecordForm::place() const
{
    // An exact pin wins over a link. Text with a problem gives state 0 and no words, so that "No
    // location yet" doesn't stand beside something that was typed.
    const MapReading reading = readMapText(m_draft.map);
    if (reading.place)
        return {{"state", 2}, {"text", "Pin set: " + latLngText(*reading.place).replace(',', QStringLiteral(", "))}};
    if (reading.link)
        return {{"state", 1}, {"text", "Map link only, no exact pin. Pick on map to set one."}};
    return {{"state", 0}, {"text", reading.problem.isEmpty() ? "No location yet" : ""}};
}

void CustomerRecordForm::pickDay(const QString &field)
{
    launch(askDay(this, field));
}

Task<> CustomerRecordForm::askDay(QPointer<CustomerRecordForm> self, QString field)
{
    // Any other name is taken for the anniversary here, yet set() below gets the name as it came,
    // so callers must pass one of the two.
    const bool isBirthday = field == u"birthday";
    const auto code = co_await askDayOfYear(self, isBirthday ? "Birthday" : "Anniversary", isBirthday ? self->m_draft.birthday : self->m_draft.anniversary);
    if (self && code)
        self->set(field, *code);
}

void CustomerRecordForm::pasteLink()
{
    const QString text = QGuiApplication::clipboard()->text().trimmed();
    if (text.isEmpty())
        return showToast(this, QStringLiteral("Nothing to paste"));
    set(QStringLiteral("map"), pastedMapLink(text));
    // Comes after set(), so that the complaint is about the text now in the field and not the one
    // before.
    complain(QStringLiteral("map"), readMapText(m_draft.map).problem);
}

void CustomerRecordForm::openMap()
{
    const MapReading reading = readMapText(m_draft.map);
    const QString address = m_draft.address.trimmed();
    // A passing customer made of what is typed, so the map opens for unsaved changes too. A blank
    // address becomes nullopt and so doesn't count as one.
    const Customer typed{.id = {}, .address = address.isEmpty() ? std::nullopt : std::optional(address), .location = reading.place, .mapsLink = reading.link};
    if (const auto link = typed.mapsUrl())
        openOrSay(this, QUrl(*link));
    else
        showToast(this, QStringLiteral("Add an address or a map link first"));
}

void CustomerRecordForm::pickPlace()
{
    launch(askMap(this));
}

Task<> CustomerRecordForm::askMap(QPointer<CustomerRecordForm> self)
{
    const auto picked = co_await askPlace(self, self->m_restaurantId, QStringLiteral("Pick on map"), coordinatesIn(self->m_draft.map));
    if (!picked || !self)
        co_return;
    // The pin goes into the same field as a pasted link and replaces it.
    self->set(QStringLiteral("map"), latLngText(picked->place).replace(',', QStringLiteral(", ")));
    // An address that was typed is kept; only a blank one is filled from the map, with at most 240
    // characters.
    if (self->m_draft.address.trimmed().isEmpty() && !picked->address.isEmpty())
        self->set(QStringLiteral("address"), picked->address.left(240));
}

CustomerRecordForm::Errors CustomerRecordForm::check() const
{
    // A known customer is checked against what the form opened with, a new one against a blank
    // draft.
    return m_draft.complaints(m_customerId.isEmpty() ? CustomerDraft() : m_opened);
}

Task<QVariant> CustomerRecordForm::store(CustomerDraft draft)
{
    const QPointer<CustomerRecordForm> self = this;
    // The opening balance counts only for those who may see the accounts; for others it is 0,
    // whatever the draft holds.
    if (m_customerId.isEmpty())
        co_return co_await add(self, m_restaurantId, draft.customer(), hasOpening() ? draft.openingBalance() : 0);
    // True when the address changed but the map text was left as it was. Moving from "12 Lake
    // Road" to "4 Hill Street" with the old pin asks; a new pin, or just a space at the end,
    // doesn't.
    const bool hasMoved = draft.address.trimmed() != m_opened.address.trimmed() && !draft.map.isEmpty() && draft.map == m_opened.map;
    const Confirmation question{.title = "Is the map location still right?", .message = "Riders go by it, not by the address.", .confirmLabel = "Remove it", .cancel = "Keep it", .danger = true};
    // Declining doesn't stop the saving, it only keeps the location.
    if (hasMoved && co_await askToConfirm(self, question))
        draft.map.clear();
    if (!self)
        co_return {};
    const Customer typed = draft.customer();
    const auto data = providers().get<RestaurantDataRepository>();
    // What the form opened with goes along with what was typed, so that the command can tell
    // edited fields from untouched ones.
    const Customer customer = co_await data->change(m_restaurantId, editCustomer, m_customerId, m_opened.customer(), typed);
    co_return QVariantMap{{"customerId", customer.id}, {"customer", QVariant::fromValue(customer)}};
}

// Works on copies and takes the repository before the first wait, so the first request doesn't
// depend on the form staying open.
Task<QVariant> CustomerRecordForm::add(QPointer<CustomerRecordForm> self, QString restaurantId, Customer customer, qint64 opening)
{
    const auto data = self->providers().get<RestaurantDataRepository>();
    // The false means that a phone already in use isn't accepted: the answer then has isNew unset
    // and carries the customer who has the number. Only after a yes is the same sent with true.
    AddedCustomer added = co_await data->change(restaurantId, addCustomer, customer, false, opening);
    if (!added.isNew) {
        const Confirmation question{.title = added.customer.name + " has this number", .message = "Add another customer with the same phone anyway?",
                                    .confirmLabel = "Add anyway", .interrupts = true};
        // The form is checked on both sides of the question; if it has closed, no second customer
        // is added.
        if (!self || !co_await askToConfirm(self, question) || !self)
            co_return {};
        added = co_await data->change(restaurantId, addCustomer, customer, true, opening);
    }
    co_return QVariantMap{{"customerId", added.customer.id}, {"customer", QVariant::fromValue(added.customer)}};
}

void CustomerRecordForm::stored(const QVariant &result)
{
    showToast(this, m_customerId.isEmpty() ? QStringLiteral("Customer added") : QStringLiteral("Customer saved"), ToastKind::Success);
    FormOf::stored(result);
}

bool CustomerRecordForm::mayRemove()
{
    const Customer *customer = m_customers->find(m_customerId);
    // No board yet, or no points on it for this customer, both count as 0.
    const qint64 points = m_loyalty->valueOr({}).value(m_customerId).points;
    // Without entries and points they may go; a customer that isn't found gives false without a
    // word. With no entries but 40 points, the toast says "has 40 points" and the form is set to
    // archived instead.
    if (!customer || (customer->entries == 0 && points <= 0))
        return customer != nullptr;
    showToast(this, customer->name + " has " + (customer->entries > 0 ? QStringLiteral("entries") : QString::number(points) + " points") + ", so they can only be archived.");
    set(QStringLiteral("archived"), true);
    return false;
}

Confirmation CustomerRecordForm::removal() const
{
    return {.title = "Delete " + m_opened.name + "?", .message = "They have no entries.", .confirmLabel = "Delete", .danger = true};
}

Task<> CustomerRecordForm::erase()
{
    const QPointer<CustomerRecordForm> self = this;
    const auto data = providers().get<RestaurantDataRepository>();
    // mayRemove() judged by the live records, but the command has the last word. Its refusal sets
    // archived as well and is thrown on, so the caller learns of it and no success is shown.
    try {
        co_await data->change(m_restaurantId, removeCustomer, m_customerId);
    } catch (const ValidationException &) {      // something of theirs is open, or an entry came meanwhile
        if (self)
            self->set(QStringLiteral("archived"), true);
        throw;
    }
    if (self)
        showToast(self, QStringLiteral("Customer deleted"), ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", CustomerRecordForm)
#include "moc_customer_record_form.cpp"
