#pragma once
// Hands a message over to WhatsApp. Where that can't be, it can be pasted into any other program.
#include <QString>
#include <optional>

class QObject;

std::optional<QString> chatNumberOf(const QObject *page, const std::optional<QString> &phone);      // as people write it where the restaurant is
void messageCustomer(const QObject *page, const std::optional<QString> &phone, const QString &text);
// For anybody else; the notice says that it is copied.
void sendMessage(const QObject *page, const std::optional<QString> &phone, const QString &text, const QString &notice);
