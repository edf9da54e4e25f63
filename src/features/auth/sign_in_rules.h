#pragma once
// What every way of signing in shares: which numbers, addresses and codes are accepted, and what is said about them.
#include "core/countries/countries.h"
#include "features/auth/session_controller.h"

// The one-time code in a copied text.
std::optional<QString> pastedCode(const QString &text);

namespace SignInRules {
// Phone numbers are typed without the country's code. Only Indian ones are checked beyond their length.
QString digitsOf(const QString &text);
int maxDigits(const Country &country);
QString typedPhone(const QString &text, const Country &country);                         // its digits, without the country's code once it is whole
QString phoneShown(const QString &digits, const Country &country);                       // "98765 43210"
std::optional<QString> phoneTypingError(const QString &digits, const Country &country);  // silent while it is short
bool phoneReady(const QString &digits, const Country &country);
std::optional<QString> validatePhone(const QString &digits);                             // an Indian one

std::optional<QString> validateEmail(const QString &text);
QString normalizeEmail(const QString &text);                                             // as it is sent and shown

std::optional<QString> pasteProblem(const QString &text);
bool isWrongCode(const std::exception &error);
bool isRefusedStaffCode(const std::exception &error);

QString verifiedMessage(const Account &account);
QString welcomeAfterSignIn(const Account &account, const SessionState &state);
QString staffWelcome(const Account &account);
}
