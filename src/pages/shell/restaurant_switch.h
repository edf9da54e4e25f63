#pragma once
// The restaurants of the signed-in person, of which one is worked in.
#include "features/auth/session_controller.h"
#include <QPointer>
#include <QVariant>

QVariantList restaurantsOf(const SessionController &session);          // id, name, initials, place, owned
QString whatStopsForOthers(Providers &providers);                      // when this device leaves its restaurant; empty: nothing
Task<bool> mayLoseOpenWork(QPointer<const QObject> page);              // asks if something isn't saved
Task<bool> mayLeaveRestaurant(QPointer<const QObject> page);           // asks that, too, and if something stops for others
Task<> switchRestaurant(QPointer<const QObject> page, std::shared_ptr<SessionController> session, QString id);
Task<> addRestaurant(QPointer<const QObject> page);                    // opens its steps
