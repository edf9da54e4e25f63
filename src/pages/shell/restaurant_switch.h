#pragma once
// The restaurants of the signed-in person, of which one is worked in.
#include "features/auth/session_controller.h"
#include <QPointer>
#include <QVariant>

QString whatStopsForOthers(Providers &providers);       // when this device leaves its restaurant; empty: nothing
Task<bool> mayLoseOpenWork(QPointer<const QObject> page);

QVariantList restaurantsOf(const SessionController &session);          // id, name, initials, place, owned
Task<bool> mayLeaveRestaurant(QPointer<const QObject> page);           // or something isn't saved
Task<> switchRestaurant(QPointer<const QObject> page, std::shared_ptr<SessionController> session, QString id);
Task<> addRestaurant(QPointer<const QObject> page);                    // opens its steps
