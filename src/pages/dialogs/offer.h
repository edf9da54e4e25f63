#pragma once
#include <functional>

class QObject;
class QString;

// A notice with something that can be done about it, by the name of its button.
void showOffer(const QObject *page, const QString &message, const QString &action, std::function<void()> act);
