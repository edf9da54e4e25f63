#pragma once
// The server doesn't let a phone, a mailbox or a Google account sign in to this account, too.
#include "core/async/task.h"
#include "core/errors/errors.h"
#include <QObject>

bool isLinkRefusal(const std::exception &error);
Task<bool> showLinkRefused(const QObject *page, ApiException refusal);     // whether they want to contact support
