#pragma once
// The ways in which an order reaches its guest. Lists name them in this order.
#include <QString>
#include <array>
#include <optional>
#include <set>

enum class OrderType { Billing, DineIn, Takeaway, Delivery };
using OrderTypes = std::set<OrderType>;
inline constexpr std::array allOrderTypes{OrderType::Billing, OrderType::DineIn, OrderType::Takeaway, OrderType::Delivery};

QString orderTypeLabel(OrderType type);           // "Dine-in"
QString orderTypesLabel(const OrderTypes &types); // "All orders", or "Billing, Delivery"

// "dineIn": in offer rules, held carts and billing settings.
QString orderTypeName(OrderType type);
std::optional<OrderType> orderTypeNamed(const QString &name);

// "d": in bills and their edit records. Any text that is no code reads as Billing.
QString orderTypeCode(OrderType type);
OrderType orderTypeFromCode(const QString &code);
