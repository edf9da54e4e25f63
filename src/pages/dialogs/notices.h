#pragma once
#include <functional>

class QObject;
class QString;
enum class ToastKind;

// A notice with something that can be done about it, by the name of its button.
void showOffer(const QObject *page, const QString &message, const QString &action, std::function<void()> act);

// Stays until somebody closes it, or it is over: an empty message.
void showWarning(const QObject *page, const QString &about, const QString &message);

// News of others: shown once what the person reads is gone.
void showToastLater(const QObject *page, const QString &message, ToastKind kind);
