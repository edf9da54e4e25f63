#pragma once
// A chat with somebody on their phone, opened in the program that the person has for it.
#include <QUrl>
#include <optional>

// Of what was typed, with the code of the country in which it was; nothing when it is no number.
std::optional<QString> chatNumber(const QString &phone, const QString &country = QStringLiteral("IN"));
QUrl chatLink(const QString &number, const QString &text);
