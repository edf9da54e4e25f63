#pragma once
// The end of every way to sign in.
#include "features/auth/session_controller.h"
#include <QPointer>

// Hands the account to the session, greets its owner and leaves the page for their first one.
using Greeting = QString (*)(const Account &account, const SessionState &state);
Task<> welcome(QPointer<const QObject> page, Account account, Greeting greeting);
