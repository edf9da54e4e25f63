/*
 * Cleans and checks what is typed or pasted while signing in, and words the messages about it.
 * Phone input goes through typedPhone first; the other phone rules expect its bare digits. Checks
 * that return an optional text give nothing when the input will do. The functions keep no state,
 * so pages may call them at every keystroke.
 */
#include "features/auth/sign_in_rules.h"
#include "features/auth/sms_code_service.h"
#include <QRegularExpression>

namespace {

bool isIndia(const Country &country)
{
    return country.code == QLatin1String("IN");
}

bool isIndianMobile(const QString &digits)
{
    // \z rather than $, which would also let a line break at the end pass.
    static const QRegularExpression mobile(QStringLiteral("^[6-9][0-9]{9}\\z"));
    return mobile.match(digits).hasMatch();
}

const QString noMobile = QStringLiteral("Enter a valid 10-digit mobile number");

// Compares only the beginning, so one call covers a family of server codes; errors of other types
// are never a match.
bool hasCode(const std::exception &error, const char *beginning)
{
    const auto *refusal = dynamic_cast<const ApiException *>(&error);
    return refusal && refusal->code.startsWith(QLatin1String(beginning));
}

}

std::optional<QString> pastedCode(const QString &text)
{
    // Looks first for exactly six digits in a row, so other numbers in the message do no harm and
    // no part of a longer number is taken. Failing that, all digits together must be six: "123
    // 456" gives 123456, while "1234567" gives nothing.
    static const QRegularExpression sixDigits(QStringLiteral("(?<![0-9])[0-9]{6}(?![0-9])"));
    if (const auto match = sixDigits.match(text); match.hasMatch())
        return match.captured();
    const QString digits = SignInRules::digitsOf(text);
    return digits.size() == 6 ? std::optional(digits) : std::nullopt;
}

QString SignInRules::digitsOf(const QString &text)
{
    QString digits = text;
    // Only 0 to 9 stay; digits of other scripts are dropped too, which isDigit() would keep.
    return digits.removeIf([](QChar letter) { return letter < '0' || letter > '9'; });
}

int SignInRules::maxDigits(const Country &country)
{
    return isIndia(country) ? 10 : 13;
}

QString SignInRules::typedPhone(const QString &text, const Country &country)
{
    QString digits = digitsOf(text);
    while (isIndia(country) && digits.startsWith('0'))   // as for a long-distance call
        digits.remove(0, 1);
    const qsizetype most = maxDigits(country), withCode = country.dial.size() + most;
    // With dial 91, ten digits are a whole number and twelve include the country's code.
    // 919876543210 becomes 9876543210, but 91987 stays, as a mobile number may itself begin with
    // 91. Eleven digits stay uncut as well, or the twelfth could never complete the code. Thirteen
    // are cut to the first ten.
    if (!digits.startsWith(country.dial) || digits.size() > withCode)
        return digits.left(most);
    return digits.size() == withCode ? digits.mid(country.dial.size()) : digits;
}

QString SignInRules::phoneShown(const QString &digits, const Country &country)
{
    // The space appears with the sixth digit: 98765 stays as it is, 987654 becomes "98765 4".
    return isIndia(country) && digits.size() > 5 ? digits.left(5) + ' ' + digits.mid(5) : digits;
}

std::optional<QString> SignInRules::phoneTypingError(const QString &digits, const Country &country)
{
    // Nothing is said before the tenth digit, even if the first one is already wrong.
    const bool isWrong = isIndia(country) && digits.size() >= 10 && !isIndianMobile(digits);
    return isWrong ? std::optional(noMobile) : std::nullopt;
}

bool SignInRules::phoneReady(const QString &digits, const Country &country)
{
    return isIndia(country) ? isIndianMobile(digits) : digits.size() >= 6;
}

std::optional<QString> SignInRules::validatePhone(const QString &digits)
{
    if (digits.isEmpty())
        return QStringLiteral("Enter your mobile number");
    return isIndianMobile(digits) ? std::nullopt : std::optional(noMobile);
}

std::optional<QString> SignInRules::validateEmail(const QString &text)
{
    static const QRegularExpression address(QStringLiteral("^[^\\s@]+@[^\\s@]+\\.[^\\s@]{2,}\\z"));
    if (text.trimmed().isEmpty())
        return QStringLiteral("Enter your email address");
    return address.match(text.trimmed()).hasMatch() ? std::nullopt : std::optional(QStringLiteral("Enter a valid email address"));
}

QString SignInRules::normalizeEmail(const QString &text)
{
    return text.trimmed().toLower();
}

std::optional<QString> SignInRules::pasteProblem(const QString &text)
{
    // Asks pastedCode itself, so the message can't disagree with what is really pasted.
    if (pastedCode(text))
        return std::nullopt;
    return text.trimmed().isEmpty() ? QStringLiteral("Nothing to paste. Copy the code first.") : QStringLiteral("No 6-digit code found to paste");
}

bool SignInRules::isWrongCode(const std::exception &error)
{
    // Refusals reach this in two forms: OtpException from the SMS service, and ApiException with a
    // code that begins with otp-.
    return dynamic_cast<const OtpException *>(&error) || hasCode(error, "otp-");
}

bool SignInRules::isRefusedStaffCode(const std::exception &error)
{
    return hasCode(error, "staff-code");
}

QString SignInRules::verifiedMessage(const Account &account)
{
    const QString name = account.user.firstName();
    return name.isEmpty() ? QStringLiteral("Signed in") : "Welcome back, " + name;
}

QString SignInRules::welcomeAfterSignIn(const Account &account, const SessionState &state)
{
    // The state decides, not the account, so this needs what signedIn() returned.
    if (!std::holds_alternative<SignedIn>(state))
        return QStringLiteral("Verified. Let’s set up your restaurant.");
    const QString name = account.user.firstName();
    return name.isEmpty() ? QStringLiteral("Welcome back") : "Welcome back, " + name;
}

QString SignInRules::staffWelcome(const Account &account)
{
    QString welcome = QStringLiteral("Welcome");
    // A missing restaurant or first name just leaves out its part of the greeting.
    if (!account.restaurants.empty())
        welcome += " to " + account.restaurants.front().name;
    const QString name = account.user.firstName();
    return name.isEmpty() ? welcome : welcome + ", " + name;
}
