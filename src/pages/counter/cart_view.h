#pragma once
// What the cart pane shows around the lines of an open bill. It differs with the kind of bill.
#include "features/selling/cart_points.h"
#include <QVariant>

// title; of orders that can be put aside: canPutAside, canHold, canSend, sendLabel; hasClear, canClear.
// How it reaches its guest: hasType, type; platforms (value, text), platform, platformOrder, platformFees; table, canPickTable.
QVariantMap cartHead(const BillFlow &flow);

// canPick, name, initials, detail, warns; points (their text, empty where none can be used), usesPoints.
QVariantMap cartCustomer(const BillFlow &flow, const CartPoints &points);

// isEmpty, lines, quantity; hasOptions, note, noteAction, noteHint; hasSums, canDiscount, saved.
QVariantMap cartOptions(const BillFlow &flow);

// count, items, total, enabled, busy; save, saveIcon; secondary, secondaryIcon, secondaryKey.
QVariantMap saveBar(const BillFlow &flow);

// quantity, name, kot: what the kitchen has for the table of this KOT.
QVariantList kitchenLines(const BillFlow &flow);

QVariantList orderTypes();                   // value, text, icon
bool sendsKot(const BillFlow &flow);         // for a table, when it is saved
