/*
 * Lets a cashier find a customer for the bill. The live records go through readCustomers() into
 * m_pickable, and showFound() narrows them by the query and the recent ids into rows. Picking by
 * id, taking the only match and adding somebody all end in choose(), which remembers the customer
 * as recent and answers. The coroutines are static and hold the form in a QPointer, since it can
 * go away while they wait.
 */
#include "pages/counter/dialogs/customer_form.h"
#include "core/async/async.h"
#include "core/db/session_database.h"
#include "core/initials.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include <algorithm>

Task<std::optional<CustomerChoice>> askCustomer(const QObject *page, Restaurant restaurant, CustomerRequest request, QString selectedId)
{
    if (!restaurant.canSeeCustomers()) {     // who may not look through them still has to say whom to deliver to
        const auto named = co_await askNewCustomer(page, restaurant.id, {}, {}, true);
        // Cancelling gives no value at all, which differs from pickNone(): that one answers with
        // an empty CustomerChoice.
        co_return named ? std::optional(CustomerChoice{named, named->address}) : std::nullopt;
    }
    co_return co_await askForm<CustomerChoice>(page, "CustomerDialog", new CustomerForm(std::move(restaurant)),
                                              {{"title", request.title}, {"noneLabel", request.noneLabel.value_or(QString())}, {"selectedId", selectedId}});
}

void CustomerForm::start()
{
    m_customers = customersProvider(providers(), m_restaurant.id);
    connect(m_customers.get(), &LiveBase::changed, this, &CustomerForm::readCustomers);
    // Shows what is there at once; the recent ones join when readRecent() has its answer.
    readCustomers();
    launch(readRecent(this));
    // Another till may have just used somebody's advance.
    ::launch("Fetching customers", providers().get<RestaurantDataRepository>()->sync(m_restaurant.id));
}

Task<> CustomerForm::readRecent(QPointer<CustomerForm> form)
{
    // Takes a copy of the id, so the read doesn't need the form, which may be gone by then.
    const auto read = [id = form->m_restaurant.id](Tx &tx) { return recentCustomerIds(tx, id); };
    const QStringList ids = co_await form->providers().get<SessionDatabase>()->transaction(read);
    // Without recent ids the rows shown already are right and needn't be built again.
    if (!form || ids.isEmpty())
        co_return;
    form->m_recentIds = ids;
    form->showFound();
}

void CustomerForm::readCustomers()
{
    static const ById<Customer> none;
    m_pickable = pickableCustomers(m_customers->valueOr(none));
    // Sent for failure(), which reads the live records and may have changed with them.
    emit changed();
    showFound();
}

void CustomerForm::setQuery(const QString &text)
{
    m_query = text.trimmed();
    emit changed();
    showFound();
}

void CustomerForm::showFound()
{
    const auto [recent, shown] = pickerCustomers(m_pickable, m_query, m_recentIds);
    const QString symbol = currencySymbol(m_restaurant.currencyCode());
    std::vector<CustomerRow> rows;
    const auto add = [&](const QList<Customer> &customers, const QString &section) {
        for (const Customer &customer : customers) {
            // The amount is shown without its sign, and owes carries the direction: 5000 paise
            // gives the amount with owes true, -5000 the same amount with owes false, and 0 no
            // amount.
            rows.push_back({.section = section, .id = customer.id, .name = customer.name, .initials = initialsOf(customer.name),
                            .phone = customer.phone.value_or(QString()),
                            .balance = customer.balance == 0 ? QString() : formatPaise(std::abs(customer.balance), symbol), .owes = customer.balance > 0});
        }
    };
    add(recent, QStringLiteral("Recent"));
    // A heading is needed only to part these from the recent ones; without those the list has
    // none.
    add(shown, recent.isEmpty() ? QString() : QStringLiteral("All customers"));
    m_rows.show(std::move(rows));
}

void CustomerForm::pick(const QString &id)
{
    // Looked up again by id, as the records may have changed since the row was drawn. An id that
    // is gone does nothing.
    const auto customer = std::ranges::find(m_pickable, id, &Customer::id);
    if (customer != m_pickable.end())
        choose(*customer);
}

void CustomerForm::pickOnly()
{
    // No recent ids are passed, so the count rests on shown alone. With none or several found
    // nothing is picked.
    if (const auto found = pickerCustomers(m_pickable, m_query, {}).shown; found.size() == 1)
        choose(found.first());
}

void CustomerForm::pickNone()
{
    emit answered(QVariant::fromValue(CustomerChoice()));
}

Task<> CustomerForm::addNow(QPointer<CustomerForm> form)
{
    const bool isPhone = form->isPhone();
    // What was searched fills the new customer's number or name, whichever it looks like, and the
    // other stays empty.
    const auto added = co_await askNewCustomer(form, form->m_restaurant.id, isPhone ? QString() : form->m_query, isPhone ? form->m_query : QString());
    if (form && added)
        form->choose(*added);
}

void CustomerForm::choose(const Customer &customer)
{
    // Both ids are copied because the write isn't waited for: the answer goes out at once, and the
    // form may close before it is done.
    const auto remember = [restaurantId = m_restaurant.id, id = customer.id](Tx &tx) { rememberRecentCustomer(tx, restaurantId, id); };
    launch(providers().get<SessionDatabase>()->transaction(remember));
    emit answered(QVariant::fromValue(CustomerChoice{customer}));
}

TILLORA_QML_TYPE("Tillora.Pages", CustomerForm)
#include "moc_customer_form.cpp"
