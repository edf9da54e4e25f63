/*
 * Supplies the customer pickers with a searchable list and a short history of recent picks. The
 * history is one comma-separated value per restaurant in the key-value store, the latest first.
 * pickerCustomers joins both: it takes the list from pickableCustomers and the ids from
 * recentCustomerIds.
 */
#include "features/customers/customer_picking.h"
#include "core/db/key_values.h"
#include "features/customers/customer_list.h"
#include <algorithm>

static QString recentKey(const QString &restaurantId)
{
    return "recentCustomers/" + restaurantId;
}

bool looksLikePhone(const QString &text)
{
    const auto isOfPhone = [](QChar letter) { return letter == '+' || (letter >= '0' && letter <= '9'); };
    const auto count = std::ranges::count_if(text, isOfPhone);
    // "98765 43210" has ten such characters and one other, so it passes. "Table 123456" has six
    // but also six others, so it doesn't.
    return count >= 6 && text.size() - count <= 3;
}

QList<Customer> pickableCustomers(const ById<Customer> &customers)
{
    QList<Customer> pickable = customerList(customers.all());
    pickable.removeIf([](const Customer &customer) { return customer.archived; });
    return pickable;
}

PickerCustomers pickerCustomers(const QList<Customer> &pickable, const QString &query, const QStringList &recentIds)
{
    PickerCustomers lists;
    if (!query.trimmed().isEmpty()) {
        std::ranges::copy_if(pickable, std::back_inserter(lists.shown), [wanted = CustomerQuery(query)](const Customer &customer) { return wanted.finds(customer); });
        return lists;
    }
    lists.shown = pickable;
    for (const QString &id : recentIds) {
        // Ids that are no longer pickable, such as those of archived customers, are skipped, so
        // fewer may show than are remembered. Those found also stay in the full list.
        const auto found = std::ranges::find(pickable, id, &Customer::id);
        if (found != pickable.end())
            lists.recent << *found;
    }
    return lists;
}

QStringList recentCustomerIds(Tx &tx, const QString &restaurantId)
{
    // Skipping empty parts makes a missing value an empty list instead of one blank id.
    return getValue(tx, recentKey(restaurantId)).value_or(QString()).split(',', Qt::SkipEmptyParts);
}

void rememberRecentCustomer(Tx &tx, const QString &restaurantId, const QString &customerId)
{
    QStringList ids = recentCustomerIds(tx, restaurantId);
    // Removed before it is put in front, so a repeated pick moves up instead of appearing twice.
    // With six kept, a new seventh pushes out the oldest.
    ids.removeAll(customerId);
    ids.prepend(customerId);
    setValue(tx, recentKey(restaurantId), ids.mid(0, 6).join(','));
}
