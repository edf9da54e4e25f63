#pragma once
// The steps in which an account gets its first restaurant, or one more, and the request that creates it.
#include "core/device_region.h"
#include "core/countries/countries.h"
#include "features/auth/session_controller.h"

enum class OnboardingStep { You, Restaurant, Location };
QString onboardingStepLabel(OnboardingStep step);

struct OnboardingDetails {
    QString country, fullName, restaurantName;
    std::optional<QString> state = {};
};

class OnboardingFlow : public std::enable_shared_from_this<OnboardingFlow> {
public:
    OnboardingFlow(Providers &providers, bool adding);

    bool isAdding() const { return m_adding; }
    std::vector<OnboardingStep> steps() const;
    QString initialFullName() const;
    static Country initialCountry(const DeviceRegion &region = {});

    // What is wrong with a name; empty when nothing is.
    static QString validateFullName(const QString &text);
    static QString validateRestaurantName(const QString &text);

    // Creates the restaurant and works in it from then on. May be called again after a failure: whatever got lost on the
    // way, one restaurant comes of it.
    Task<> submit(OnboardingDetails details);

private:
    Task<bool> findRestaurant();
    Task<> create(OnboardingDetails details);

    std::shared_ptr<SessionController> m_session;
    std::shared_ptr<AccountRepository> m_accounts;
    bool m_adding;
    QString m_restaurantId;
    bool m_mayExist = false;   // a request to create it was never answered
};
