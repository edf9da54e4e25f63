#pragma once
// The bill that is made of a delivery which a guest ordered on the website.
#include "features/billing/cart.h"
#include "features/data/customer.h"
#include "features/delivery/web_orders.h"
#include "features/selling/held_carts.h"

struct Restaurant;

// Who has ordered, as the restaurant knows them: found by their phone, or added. Where they live is taken from
// the order if their record doesn't know. Nothing for who may not see customers.
std::optional<Customer> customerOf(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const WebDeliveryOrder &order);

// At the prices, with the offers and charges that the guest was told.
struct WebOrderBill {
    Cart cart;
    DeliveryDraft delivery;
};
WebOrderBill billOf(const WebDeliveryOrder &order, const std::optional<Customer> &customer);

// Where it was begun and put aside, the kitchen may have it: its bill goes on with that.
std::optional<HeldCart> savedCartOf(Tx &tx, const HeldPlace &place, const QString &orderId);
