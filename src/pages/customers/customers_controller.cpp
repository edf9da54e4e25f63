/*
 * Lists a restaurant's customers with search, filters, totals and the special days of the coming
 * week. update() sorts and adds up when the customers or the day changed; find() narrows that
 * sorted list and hands it to CustomerRows, which works out the smallest change for the view. Rows
 * are pointers into a list of customers, so that list has to be kept for as long as they are.
 */
#include "pages/customers/customers_controller.h"
#include "core/clock.h"
#include "core/initials.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "pages/widgets/choices.h"
#include <QMetaProperty>
#include <ranges>

void CustomersController::start()
{
    if (m_startsOnDue)
        m_filter = CustomerFilter::Due;
    followRestaurant();
    followMinutes();
    follow(m_customers, customersProvider(providers(), m_restaurantId));
}

QDate CustomersController::today() const
{
    return providers().get<Clock>()->now().date();
}

void CustomersController::update()
{
    const QList<Customer> &now = m_customers->all();
    // Asks only whether both lists share the same data, which is cheap, so a mere tick of the
    // minute skips the work. The day counts too, since what comes up this week depends on it.
    if (!m_all.isSharedWith(now) || m_today != today()) {
        m_all = now;
        m_today = today();
        m_byName = customersByName(m_all);
        m_totals = customerTotals(m_byName);
        m_comingUp.clear();
        const std::vector<ComingDay> coming = comingUpThisWeek(m_byName, m_today);
        // With 13 days coming, 10 are listed and 3 are left to mention; with 4 it stays at 0 and
        // doesn't go below.
        m_moreComing = std::max(0L, std::ssize(coming) - 10);
        for (const ComingDay &day : coming | std::views::take(10))
            m_comingUp << QVariantMap{{"customerId", day.customer->id}, {"name", day.customer->name}, {"text", day.text},
                                      {"icon", day.isBirthday ? "birthday" : "anniversary"}};
        find();
    }
    RestaurantPage::update();
}

void CustomersController::find()
{
    CustomerPointers active, archived;
    for (const Customer *customer : filterCustomers(m_byName, m_search, m_filter, m_today))
        (customer->archived ? archived : active).push_back(customer);
    // Counted before the lists are joined, so neither the heading row nor the unfolded customers
    // get into the number of active ones. rowOf() reads both counts, so they must be set before
    // the rows are shown.
    m_active = std::ssize(active);
    m_archived = std::ssize(archived);
    // A null pointer stands for the "Archived" row. 3 active and 2 archived make 4 rows folded and
    // 6 unfolded.
    if (m_archived > 0)
        active.push_back(nullptr);                                   // here they unfold
    if (m_showsArchived)
        active.insert(active.end(), archived.begin(), archived.end());
    m_rows.show(m_all, std::move(active));
    emit changed();
}

ListedCustomer CustomersController::rowOf(const Customer *customer) const
{
    if (!customer)
        return {.name = QStringLiteral("Archived (%1)").arg(m_archived), .group = m_active > 0 ? heading() : QString()};
    const QString days = m_filter == CustomerFilter::Days ? specialDaysLine(*customer) : QString();
    const QString phone = customer->phone.value_or(QString());
    // The dot stands only between two parts; with just a phone or just days, that one stands
    // alone. The amount has no sign, so owes tells dues from an advance.
    return {.id = customer->id,
            .name = customer->name,
            .initials = initialsOf(customer->name),
            .detail = phone.isEmpty() || days.isEmpty() ? phone + days : phone + QStringLiteral(" · ") + days,
            .amount = customer->balance == 0 ? QString() : money(std::abs(customer->balance)),
            .owes = customer->balance > 0,
            .archived = customer->archived,
            .group = m_active > 0 ? heading() : QString()};
}

QVariantList CustomersController::totals() const
{
    return {QVariantMap{{"label", "To collect"}, {"value", money(m_totals.dues)}}, QVariantMap{{"label", "Advances held"}, {"value", money(m_totals.advances)}}};
}

QVariantList CustomersController::filters() const
{
    using enum CustomerFilter;
    return choices({All, Due, Advance, Days}, &customerFilterLabel);
}

void CustomersController::setFilter(int filter)
{
    m_filter = CustomerFilter(filter);
    find();
    emit foundOthers();
}

void CustomersController::setSearch(const QString &text)
{
    m_search = text;
    find();
    emit foundOthers();
}

void CustomersController::setShowsArchived(bool shows)
{
    m_showsArchived = shows;
    // Doesn't emit foundOthers() as a search or filter does: the active rows stay as they were.
    find();
}

QVariantList CustomersController::comingUp() const
{
    return m_search.isEmpty() && m_filter == CustomerFilter::All ? m_comingUp : QVariantList();
}

QString CustomersController::moreComing() const
{
    // Goes by comingUp(), so it hides together with that list during a search or under a filter.
    return m_moreComing > 0 && !comingUp().isEmpty() ? QStringLiteral("%1 more this week").arg(m_moreComing) : QString();
}

QString CustomersController::heading() const
{
    return m_filter == CustomerFilter::All ? QStringLiteral("Everyone (%1)").arg(m_active) : customerFilterLabel(m_filter);
}

QString CustomersController::whyEmpty() const
{
    // Before the customers are ready nothing is said, or "No customers yet" would flash up while
    // they load.
    if (m_active > 0 || !m_customers.isReady())
        return {};
    return m_byName.empty() ? QStringLiteral("No customers yet. Add them here, or when billing.") : QStringLiteral("No one here.");
}

// Finds what is alike at the start and the end, and tells the view of one block put in or taken
// out between, so it needn't reset. From A B C D to A B X C D, 2 match at each end, end is 4 - 2 =
// 2, and row 2 is inserted.
void CustomerRows::show(const QList<Customer> &all, CustomerPointers rows)
{
    // Compared by id, as the same customer has another address in a new list. Two null pointers
    // match, so the "Archived" row stays the same row.
    const auto isSame = [](const Customer *one, const Customer *other) { return one && other ? one->id == other->id : one == other; };
    size_t same = 0, sameAtEnd = 0;
    const size_t most = std::min(rows.size(), m_rows.size());
    while (same < most && isSame(rows[same], m_rows[same]))
        ++same;
    // The bound keeps a row already matched from the start from being matched again from the end.
    while (sameAtEnd < most - same && isSame(rows[rows.size() - 1 - sameAtEnd], m_rows[m_rows.size() - 1 - sameAtEnd]))
        ++sameAtEnd;
    const int before = int(m_rows.size()), after = int(rows.size()), end = std::min(before, after) - int(sameAtEnd);   // of those that only change
    // The old list is held until the method ends, because m_rows points into it until the new rows
    // are moved in.
    const QList<Customer> old = std::exchange(m_all, all);
    if (after > before) {
        beginInsertRows({}, end, end + after - before - 1);
        m_rows = std::move(rows);
        endInsertRows();
    } else if (after < before) {
        beginRemoveRows({}, end, end + before - after - 1);
        m_rows = std::move(rows);
        endRemoveRows();
    } else {
        m_rows = std::move(rows);
    }
    // Matching ids say nothing about names, balances or the archived count, so every row is read
    // again. With no rows there is no index to name.
    if (after > 0)
        emit dataChanged(index(0), index(after - 1));
}

QVariant CustomerRows::data(const QModelIndex &index, int role) const
{
    const ListedCustomer row = m_make(m_rows[size_t(index.row())]);
    // Roles are numbered from Qt::UserRole in the order of ListedCustomer's properties;
    // roleNames() has to count the same way.
    return ListedCustomer::staticMetaObject.property(role - Qt::UserRole).readOnGadget(&row);
}

QHash<int, QByteArray> CustomerRows::roleNames() const
{
    QHash<int, QByteArray> names;
    for (int i = 0; i < ListedCustomer::staticMetaObject.propertyCount(); ++i)
        names.insert(Qt::UserRole + i, ListedCustomer::staticMetaObject.property(i).name());
    return names;
}

TILLORA_QML_TYPE("Tillora.Pages", CustomersController)
#include "moc_customers_controller.cpp"
