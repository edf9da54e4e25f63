/*
 * Translates order types to and from three sets of texts: labels for people, and names and codes
 * for stored data. All lookups go through the tables below.
 */
#include "features/billing/order_type.h"
#include "core/enum_names.h"
#include <QStringList>

namespace {

// The tables are indexed by the enum's value, so their entries must keep its order. Changing a
// name or code would make stored data unreadable.
constexpr EnumNames<OrderType, 4> labels{{"Billing", "Dine-in", "Takeaway", "Delivery"}};
constexpr EnumNames<OrderType, 4> names{{"billing", "dineIn", "takeaway", "delivery"}};
constexpr EnumNames<OrderType, 4> codes{{"b", "d", "t", "v"}};

}

QString orderTypeLabel(OrderType type)
{
    return labels[type];
}

QString orderTypesLabel(const OrderTypes &types)
{
    // A set holds no duplicates, so an equal size means that every type is in it.
    if (types.size() == allOrderTypes.size())
        return QStringLiteral("All orders");
    QStringList parts;
    for (const OrderType type : types)
        parts << orderTypeLabel(type);
    return parts.join(QStringLiteral(", "));
}

QString orderTypeName(OrderType type)
{
    return names[type];
}

std::optional<OrderType> orderTypeNamed(const QString &name)
{
    return names.find(name);
}

QString orderTypeCode(OrderType type)
{
    return codes[type];
}

OrderType orderTypeFromCode(const QString &code)
{
    // Unlike orderTypeNamed, this hides an unknown code from the caller.
    return codes.find(code).value_or(OrderType::Billing);
}
