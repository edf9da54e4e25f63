#pragma once
// The restaurants of the signed-in person, of which one is worked in.
#include "features/auth/session_controller.h"
#include <QPointer>
#include <QVariant>

QVariantList restaurantsOf(const SessionController &session);          // id, name, initials, place, owned
Task<> switchRestaurant(QPointer<const QObject> page, std::shared_ptr<SessionController> session, QString id);
