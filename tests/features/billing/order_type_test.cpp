/*
 * Checks that each order type survives the way to its stored name or letter and back, and that
 * lists of types read well.
 */
#include "features/billing/order_type.h"
#include <gtest/gtest.h>

TEST(OrderType, IsStoredByNameInRulesAndByLetterInBills)
{
    const std::tuple<OrderType, const char *, const char *> stored[] = {
        {OrderType::Billing, "billing", "b"},
        {OrderType::DineIn, "dineIn", "d"},
        {OrderType::Takeaway, "takeaway", "t"},
        {OrderType::Delivery, "delivery", "v"},
    };
    for (const auto &[type, name, code] : stored) {
        EXPECT_EQ(orderTypeName(type), name);
        EXPECT_EQ(orderTypeNamed(name), type);
        EXPECT_EQ(orderTypeCode(type), code);
        EXPECT_EQ(orderTypeFromCode(code), type);
    }
    // An unknown name gives nothing, but an unknown letter gives Billing, so the two forms must
    // not be mixed up.
    EXPECT_EQ(orderTypeNamed("d"), std::nullopt);
    EXPECT_EQ(orderTypeFromCode("delivery"), OrderType::Billing);
}

TEST(OrderType, ListsAreLabelledInOrder)
{
    // The label follows the fixed order of the types, not that of the list.
    EXPECT_EQ(orderTypesLabel({OrderType::Delivery, OrderType::Billing}), "Billing, Delivery");
    EXPECT_EQ(orderTypesLabel({}), "");
    EXPECT_EQ(orderTypesLabel({allOrderTypes.begin(), allOrderTypes.end()}), "All orders");
}
