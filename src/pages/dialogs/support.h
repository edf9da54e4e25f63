#pragma once
// The ways to our support team, from any page.
#include "features/support/support_message.h"

class Providers;

// `topic` names the page for the support team, such as "Sign-in: welcome".
void showSupport(const QObject *page, Providers &providers, const QString &topic, const SupportDetails &details = {});
