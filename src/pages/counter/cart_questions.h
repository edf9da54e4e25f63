#pragma once
// What a cashier changes on an open bill by answering a question. The answer goes to the cart as it is by then.
#include "features/selling/cart_points.h"
#include <QPointer>

using Page = QPointer<const QObject>;        // the questions close with it
using Flow = std::shared_ptr<BillFlow>;

void offerUndo(const Page &page, const Flow &flow, const QString &text, std::function<void()> undo);     // until its bill is left
Task<> askPlatformOrder(Page page, Flow flow);
Task<> askCartCustomer(Page page, Flow flow);
Task<> askPoints(Page page, Flow flow, CartPoints points);
Task<> askLineQuantity(Page page, Flow flow, BillLine line);
Task<> askLineNote(Page page, Flow flow, BillLine line);
Task<> askLineRemoval(Page page, Flow flow, BillLine line);
void takeLineOff(const Page &page, const Flow &flow, const BillLine &line);      // at once, with a way back
Task<> askCartTip(Page page, Flow flow);
Task<> askCartNote(Page page, Flow flow);
Task<> askCartAdjust(Page page, Flow flow, AdjustSource source);
Task<> askAdjustRemoval(Page page, Flow flow, int place);
