#pragma once
#include <QString>
#include <optional>

// What a guest has typed, without control characters and the marks that turn a line around: after them ₹261 would read as 162₹.
// Line breaks stay, and the joiners of Indian letters.
QString guestText(QString typed);
std::optional<QString> guestText(std::optional<QString> typed);
