#pragma once
// How our own riders take the order of an open bill to its customer: what the cart shows of it, and what is asked for it.
#include "core/async/task.h"
#include <QPointer>
#include <QVariant>
#include <memory>

class BillFlow;

// {placed, place, landmark, charge, problem, ways: {value, text}, rider, pay, pays: {value, text}}; empty for any other order.
QVariantMap cartDelivery(const BillFlow &flow);

// `way`: one of those.
Task<> reachDrop(QPointer<const QObject> page, std::shared_ptr<BillFlow> flow, QString way);
Task<> askCartRider(QPointer<const QObject> page, std::shared_ptr<BillFlow> flow);
