/*
 * Checks the rules behind the sign-in forms, which work on plain text and need no server. What
 * people type or paste is first reduced to digits, a code or an address, then judged, and the
 * result is a message to show or nothing. The last tests sort failures by their code and choose
 * the words of welcome.
 */
#include "features/auth/auth_repository.h"
#include "features/auth/sign_in_rules.h"
#include <gtest/gtest.h>

using namespace SignInRules;

static const Country &india = *countryByCode("IN"), &nepal = *countryByCode("NP");

TEST(SignInRules, ANumberWithItsCountryIsNoStrangersNumber)
{
    // Twelve digits that start with 91 lose it, while ten are a whole number and keep it. Eleven
    // stay uncut, since a twelfth may still follow and complete a number with its country.
    // Thirteen fit neither reading and are cut to the first ten. A leading zero is dropped, even
    // on its own.
    const char *const cases[][2] = {{"+91 98765-43210", "9876543210"}, {"98765 432101", "9876543210"}, {"9187654321", "9187654321"}, {"91987654321", "91987654321"},
                                    {"9198765432101", "9198765432"}, {"a1", "1"}, {"0", ""}, {"098765 43210", "9876543210"}};
    for (const auto &[text, digits] : cases)
        EXPECT_EQ(typedPhone(text, india), digits);
}

TEST(SignInRules, ComplainAboutANumberOnceItIsLongEnough)
{
    // An Indian number isn't judged before its tenth digit: 587654321 draws no complaint, but
    // 5876543210 does because of how it starts. An eleventh digit is an error as well. For Nepal
    // six digits are enough, and the text isn't grouped. The space appears with the sixth digit,
    // so 98765 has none at its end.
    struct { const char *digits; const Country &country; const char *shown; bool complains, ready; } cases[] = {
        {"98765", india, "98765", false, false},
        {"987654", india, "98765 4", false, false},
        {"9876543210", india, "98765 43210", false, true},
        {"587654321", india, "58765 4321", false, false},
        {"5876543210", india, "58765 43210", true, false},
        {"98765432101", india, "98765 432101", true, false},
        {"12345", nepal, "12345", false, false},
        {"123456", nepal, "123456", false, true},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(phoneShown(c.digits, c.country), c.shown);
        EXPECT_EQ(phoneTypingError(c.digits, c.country).has_value(), c.complains) << c.digits;
        EXPECT_EQ(phoneReady(c.digits, c.country), c.ready) << c.digits;
    }
    EXPECT_EQ(digitsOf("+91 (98765)-43210"), "919876543210");
    // Without a country given, the rule is ten digits, and an empty field gets its own message.
    EXPECT_EQ(validatePhone(""), "Enter your mobile number");
    EXPECT_EQ(validatePhone("98765"), "Enter a valid 10-digit mobile number");
    EXPECT_EQ(validatePhone("9876543210"), std::nullopt);
}

TEST(SignInRules, AcceptAddresses)
{
    for (const auto &[address, valid] : {std::pair(" Asha@Example.com ", true), {"a@b.co.x", true}, {"a@b.c", false}, {"a b@c.in", false},
                                         {"a.in", false}, {"a@b@c.in", false}, {"a@b.in\nx", false}})
        EXPECT_EQ(!validateEmail(address), valid) << address;
    EXPECT_EQ(validateEmail("  "), "Enter your email address");
    EXPECT_EQ(normalizeEmail(" Asha@Example.com "), "asha@example.com");
}

TEST(SignInRules, FindACodeInWhatWasCopied)
{
    // Spaces and hyphens between digits don't break a code, but a run of seven digits isn't one.
    // In the third text 9876543 is passed over whole, not cut to its first six digits, and 123456
    // is found behind it.
    struct { const char *text; std::optional<QString> code; } cases[] = {
        {"Your code is 123456. It ends at 10:45.", "123456"}, {"1 2 3-4 5 6", "123456"}, {"Call 9876543 with 123456", "123456"},
        {"1234567", {}}, {"no code", {}}, {" ", {}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(pastedCode(c.text), c.code) << c.text;
    EXPECT_EQ(pasteProblem("123456"), std::nullopt);
    EXPECT_EQ(pasteProblem("12345"), "No 6-digit code found to paste");
    EXPECT_EQ(pasteProblem(" "), "Nothing to paste. Copy the code first.");
}

TEST(SignInRules, TellAWrongCodeFromOtherFailures)
{
    EXPECT_TRUE(isWrongCode(OtpException("Wrong code", "x")));
    EXPECT_TRUE(isWrongCode(ApiException(400, "otp-expired", "Too late")));
    // A used staff code belongs to a separate group, which isRefusedStaffCode recognises. A
    // timeout says nothing about the code and mustn't be blamed on it.
    EXPECT_FALSE(isWrongCode(ApiException(400, "staff-code-used", "Used")));
    EXPECT_FALSE(isWrongCode(TimeoutAppException()));
    EXPECT_TRUE(isRefusedStaffCode(ApiException(400, "staff-code-used", "Used")));
}

TEST(SignInRules, WelcomePeopleByWhatIsKnown)
{
    // An account with neither name nor restaurant, for which the greetings have to leave out the
    // missing parts without stray commas.
    const Account nobody{.user = {.id = "u"}, .restaurants = {}};
    const Account asha{.user = {.id = "u", .fullName = "Asha Rao"}, .restaurants = {{.id = "R", .name = "Udupi", .country = "IN", .role = "owner", .settings = {}}}};
    EXPECT_EQ(staffWelcome(nobody), "Welcome");
    EXPECT_EQ(staffWelcome(asha), "Welcome to Udupi, Asha");
    EXPECT_EQ(verifiedMessage(nobody), "Signed in");
    EXPECT_EQ(welcomeAfterSignIn(asha, SignedIn{.account = asha, .restaurantId = "R"}), "Welcome back, Asha");
    EXPECT_EQ(welcomeAfterSignIn(nobody, SignedIn{.account = nobody, .restaurantId = "R"}), "Welcome back");
    // Onboarding decides before the name does: asha is known, but the text speaks of the next
    // step.
    EXPECT_EQ(welcomeAfterSignIn(asha, NeedsOnboarding{asha}), "Verified. Let’s set up your restaurant.");
}
