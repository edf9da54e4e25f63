/*
 * Leads an account through the setup of a restaurant and creates it without making a second one
 * when a request is repeated. The flow picks its restaurant id up front and keeps it between calls
 * of submit. submit first looks for a restaurant that an unanswered request may have left, and
 * otherwise creates one, taking a new id when the old one is refused as taken. m_mayExist carries
 * that doubt from one call to the next.
 */
#include "features/onboarding/onboarding_flow.h"
#include "core/ids.h"

namespace {

QString requiredText(const QString &text, const QString &what)
{
    // Spaces around the text don't count. Lengths from 2 to 80 give the empty text that stands for
    // no problem.
    const qsizetype length = text.trimmed().size();
    if (length == 0)
        return "Enter " + what;
    if (length == 1)
        return what.at(0).toUpper() + what.mid(1) + " is too short";
    return length > 80 ? QStringLiteral("Keep it under 80 characters") : QString();
}

}

QString onboardingStepLabel(OnboardingStep step)
{
    switch (step) {
    case OnboardingStep::You: return "You";
    case OnboardingStep::Restaurant: return "Restaurant";
    // Leaves the switch for the return at the end, so that every path gives a label.
    case OnboardingStep::Location: break;
    }
    return "Location";
}

OnboardingFlow::OnboardingFlow(Providers &providers, bool adding)
    : m_session(providers.get<SessionController>()), m_accounts(providers.get<AccountRepository>()), m_adding(adding),
      m_restaurantId(Ids::create())
{
}

std::vector<OnboardingStep> OnboardingFlow::steps() const
{
    if (m_adding)
        return {OnboardingStep::Restaurant, OnboardingStep::Location};
    return {OnboardingStep::You, OnboardingStep::Restaurant, OnboardingStep::Location};
}

QString OnboardingFlow::initialFullName() const
{
    const auto &state = m_session->state();
    const auto *settingUp = state ? std::get_if<NeedsOnboarding>(&*state) : nullptr;
    const SignedIn *signedIn = m_session->whoIsSignedIn();
    // The account still being set up comes first, then the one signed in. With neither, the name
    // starts empty.
    const Account *account = settingUp ? &settingUp->account : signedIn ? &signedIn->account : nullptr;
    return account ? account->user.fullName.value_or(QString()) : QString();
}

Country OnboardingFlow::initialCountry(const DeviceRegion &region)
{
    const Country *here = countryByCode(region.countryCode().value_or(QString()));
    // The fallback is dereferenced without a check: the list of countries must keep "IN".
    return here ? *here : *countryByCode("IN");
}

QString OnboardingFlow::validateFullName(const QString &text)
{
    return requiredText(text, "your full name");
}

QString OnboardingFlow::validateRestaurantName(const QString &text)
{
    return requiredText(text, "the restaurant name");
}

Task<> OnboardingFlow::submit(OnboardingDetails details)
{
    // Holds the flow until the coroutine ends, even if its owner lets go meanwhile. The flow must
    // therefore be owned by a shared_ptr.
    const auto self = shared_from_this();
    if (m_mayExist && co_await findRestaurant())
        co_return;
    constexpr int mostTries = 3;
    for (int tries = 1;; ++tries) {
        // Set before the request goes out, so that a failure other than an ApiException, which
        // isn't caught below, leaves the doubt standing for the next call.
        m_mayExist = true;
        try {
            co_await create(details);
            co_return;
        } catch (const ApiException &refusal) {
            // A final refusal settles that nothing was created; after another one it stays open.
            m_mayExist = !refusal.isFinal();
            if (refusal.code != "id-taken")
                throw;
            // Replaced before the tries are counted: even when the third refusal is passed on, the
            // next submit starts with a fresh id.
            m_restaurantId = Ids::create();
            if (tries == mostTries)
                throw;
        }
    }
}

// An earlier request may have created it after all.
Task<bool> OnboardingFlow::findRestaurant()
{
    const auto self = shared_from_this();
    const Account account = co_await m_accounts->fetch();
    // The session gets the fetched account first, as the switch below is to a restaurant that it
    // may not have known.
    m_session->applySynced(account);
    if (!account.restaurantById(m_restaurantId))
        co_return false;
    co_await m_session->switchRestaurant(m_restaurantId);
    co_return true;
}

Task<> OnboardingFlow::create(OnboardingDetails details)
{
    const auto self = shared_from_this();
    const AccountRepository::NewRestaurant restaurant{.country = details.country, .restaurantId = m_restaurantId,
                                                      .restaurantName = details.restaurantName.trimmed(), .state = details.state};
    // An account that adds a restaurant skipped the step You, so no full name goes along.
    if (m_adding)
        co_await m_session->addRestaurant(restaurant);
    else
        co_await m_session->completeOnboarding(restaurant, details.fullName.trimmed());
}
