// A till that sets up its restaurant against a real cloud account, on a network that fails.
#include "cloud/cloud_test.h"
#include "features/billing/billing_settings.h"
#include "features/onboarding/onboarding_flow.h"
#include "platform/connectivity.h"
#include "support/device.h"

namespace {

// Sets up restaurants from a till against a cloud server run by the test, and checks that both
// ends agree on what was made. The constructor signs in a person who has no restaurant yet, then
// begins to record the bodies of creating requests. Tests submit details through a flow, some with
// faults put in the way, and compare the recorded requests, the account's restaurants in the cloud
// and the restaurant open in the till's session.
struct Onboarding : CloudTest {
    Device till{server.url()};
    QString personId = server.store.transaction([](Tx &tx) { return cloud::addPerson(tx, {.id = {}, .phone = "919876543210"}); });
    std::vector<JsonObject> created;   // what each request asked for

    Onboarding()
    {
        till.providers.use(std::make_shared<Connectivity>(QDBusConnection("none")));
        till.now = now;
        waitFor(till.get<TokenStore>()->write(signIn(personId)));
        waitFor(till.get<SessionController>()->start());
        server.watch = [this](const cloud::Request &request) {
            // Other paths, such as /v1/bootstrap, are left out, so the size of the list is the
            // number of attempts to create.
            if (request.path == "/v1/onboarding" || request.path == "/v1/restaurants")
                created.push_back(parseJsonObject({request.body.data(), size_t(request.body.size())}));
        };
    }
    // Each call makes a new flow. What a flow remembers between attempts goes with it, so tests of
    // a retry keep one in a variable.
    std::shared_ptr<OnboardingFlow> flow(bool adding = false) { return std::make_shared<OnboardingFlow>(till.providers, adding); }
    QStringList restaurants()   // of the account, in the cloud
    {
        QStringList names;
        for (const Restaurant &restaurant : server.store.transaction([&](Tx &tx) { return cloud::restaurantsOf(tx, personId); }))
            names << restaurant.name;
        return names;
    }
    QString openRestaurant()
    {
        const SignedIn *now = till.get<SessionController>()->whoIsSignedIn();
        return now ? now->activeRestaurant().name : QString();
    }
};

const OnboardingDetails details{.country = "IN", .fullName = " Asha Rao ", .restaurantName = " Green Leaf ", .state = "29"};

}

TEST_F(Onboarding, OpensTheNewRestaurant)
{
    EXPECT_EQ(flow()->initialFullName(), "");
    const auto rounding = [this] { return BillingSettings::of(till.get<SessionController>()->whoIsSignedIn()->activeRestaurant()).rounding; };
    waitFor(flow()->submit(details));
    EXPECT_EQ(openRestaurant(), "Green Leaf");
    EXPECT_EQ(rounding(), Rounding::Nearest);
    EXPECT_EQ(flow(true)->initialFullName(), "Asha Rao");
    waitFor(flow(true)->submit({.country = "AE", .fullName = {}, .restaurantName = "Annexe"}));
    EXPECT_EQ(openRestaurant(), "Annexe");
    EXPECT_EQ(rounding(), Rounding::Off) << "people there pay by the cent";
    EXPECT_EQ(restaurants(), QStringList({"Green Leaf", "Annexe"}));
    // What was left blank for the Annexe must be absent from its request, not sent empty.
    EXPECT_FALSE(created.back().contains("fullName") || created.back().contains("state"));
}

// Those in one state share a GSTIN, under which each bill number is given once.
TEST_F(Onboarding, EachRestaurantOfAnOwnerHasBillNumbersOfItsOwn)
{
    const std::pair<const char *, const char *> restaurants[] = {{"Spice Route", "INV-"}, {"Spice Route Bandra", "SRB-"}, {"salt road bistro", "SRB2-"}, {"Idli Nation Vada", "INV2-"},
                                                                 {"मसाला घर", "R2-"}, {"स्वाद", "R3-"}};
    // The order counts, as a prefix depends on those given before. Spice Route Bandra gets its
    // initials, SRB; salt road bistro has the same ones and gets SRB2. Idli Nation Vada would be
    // INV, which the first restaurant holds, so it gets INV2.
    for (const auto &[name, prefix] : restaurants) {
        // The first restaurant comes from onboarding, the others from adding. The std::string
        // makes this a comparison of text; two plain char pointers would be compared by address.
        waitFor(flow(prefix != std::string("INV-"))->submit({.country = "IN", .fullName = "Asha Rao", .restaurantName = QString::fromUtf8(name), .state = "27"}));
        EXPECT_EQ(till.get<SessionController>()->whoIsSignedIn()->activeRestaurant().invoicePrefix(), prefix) << name;
    }
}

TEST_F(Onboarding, ALostReplyMakesNoSecondRestaurant)
{
    for (const bool adding : {false, true}) {
        const auto setUp = flow(adding);
        const char *path = adding ? "/v1/restaurants" : "/v1/onboarding";
        created.clear();
        // The server makes the restaurant, but the till does not hear of it. The second submit
        // fails at /v1/bootstrap and the third succeeds, with one creating request in all: a flow
        // that has sent its request asks what became of it instead of sending another.
        server.services.faults.add(path, {.dropReply = true});
        EXPECT_THROW(waitFor(setUp->submit(details)), NetworkException);
        server.services.faults.add("/v1/bootstrap", {.cut = true});
        EXPECT_THROW(waitFor(setUp->submit(details)), NetworkException);
        waitFor(setUp->submit(details));
        EXPECT_EQ(created.size(), 1u);
        EXPECT_EQ(restaurants().size(), adding ? 2 : 1);
        EXPECT_EQ(till.get<SessionController>()->whoIsSignedIn()->restaurantId, textAt(created[0], "restaurantId"));
    }
}

TEST_F(Onboarding, ARequestThatNeverArrivedIsSentAgain)
{
    const auto setUp = flow();
    server.services.faults.add("/v1/onboarding", {.cut = true});
    EXPECT_THROW(waitFor(setUp->submit(details)), NetworkException);
    waitFor(setUp->submit(details));
    EXPECT_EQ(restaurants().size(), 1);
    EXPECT_EQ(openRestaurant(), "Green Leaf");
}

TEST_F(Onboarding, TakesAnotherIdWhenOneIsTaken)
{
    const cloud::Fault taken{.status = 409, .code = "id-taken", .message = "Taken."};
    const auto setUp = flow();
    server.services.faults.add("/v1/onboarding", taken, 3);
    EXPECT_THROW(waitFor(setUp->submit(details)), ApiException);
    // The first submit gave up after three refusals. Now two ids are refused and the third goes
    // through: 3 + 3 = 6 requests, with six different ids.
    server.services.faults.add("/v1/onboarding", taken, 2);
    waitFor(setUp->submit(details));
    EXPECT_EQ(openRestaurant(), "Green Leaf");
    QSet<QString> ids;
    for (const JsonObject &request : created)
        ids.insert(needText(request, "restaurantId"));
    EXPECT_EQ(created.size(), 6u);
    EXPECT_EQ(ids.size(), 6);
}

TEST_F(Onboarding, ChecksNamesAndBeginsInTheDevicesCountry)
{
    // Spaces around the name do not count: " A " is one letter and too short, while 80 letters
    // between spaces still pass and 81 do not.
    const std::pair<QString, const char *> cases[] = {
        {"  ", "Enter your full name"}, {" A ", "Your full name is too short"}, {"Al", ""},
        {" " + QString(80, 'a') + " ", ""}, {QString(81, 'a'), "Keep it under 80 characters"},
    };
    for (const auto &[name, problem] : cases)
        EXPECT_EQ(OnboardingFlow::validateFullName(name), problem) << name.toStdString();
    EXPECT_EQ(OnboardingFlow::validateRestaurantName(""), "Enter the restaurant name");
    EXPECT_EQ(OnboardingFlow::initialCountry({"en_AE", 240 * 60}).name, "United Arab Emirates");
    EXPECT_EQ(OnboardingFlow::initialCountry({"C", 0}).name, "India");
}
