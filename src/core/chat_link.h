#pragma once
// A chat with somebody on their phone, opened in the program that the person has for it.
#include <QUrl>
#include <optional>

std::optional<QString> chatNumber(const QString &phone);     // of what was typed, with the country's code; nothing when it is no number
QUrl chatLink(const QString &number, const QString &text);
