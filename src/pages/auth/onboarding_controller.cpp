/*
 * Leads an owner through the steps that OnboardingFlow lists and submits the answers at the end.
 * Setters store an answer and emit changed; next checks the current step with stepIsRight, then
 * moves on through goTo or launches submit. m_busy is set from that launch until the answer, which
 * blocks a second next and holds leaveIfSetUp back. After success submit pops the page when
 * adding, and otherwise goes home.
 */
#include "pages/auth/onboarding_controller.h"
#include "core/widgets/qml_type.h"
#include "features/auth/sync_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/support.h"
#include "pages/shell/navigation.h"

void OnboardingController::start()
{
    // The flow is made with m_adding, so that property must be set before start.
    m_flow = std::make_shared<OnboardingFlow>(providers(), m_adding);
    m_fullName = m_flow->initialFullName();
    m_country = OnboardingFlow::initialCountry();
    emit changed();
    emit stepChanged();
    if (m_adding)
        return;
    // It may have been created already, with the answer lost and the program closed since.
    const auto session = providers().get<SessionController>();
    // Connected before the sync is launched, so that a session change it brings isn't missed.
    connect(session.get(), &SessionController::changed, this, &OnboardingController::leaveIfSetUp);
    launch(providers().get<SyncController>()->syncNow());
}

void OnboardingController::leaveIfSetUp()
{
    // While m_busy is set, submit decides where to go once the answer is in.
    if (!m_busy && providers().get<SessionController>()->whoIsSignedIn())
        providers().get<Navigation>()->goHome();
}

QStringList OnboardingController::steps() const
{
    QStringList labels;
    for (const OnboardingStep step : m_flow ? m_flow->steps() : std::vector<OnboardingStep>())
        labels << onboardingStepLabel(step);
    return labels;
}

void OnboardingController::setFullName(const QString &name)
{
    m_fullName = name;
    m_fullNameError.clear();
    emit changed();
}

void OnboardingController::setRestaurantName(const QString &name)
{
    m_restaurantName = name;
    m_restaurantNameError.clear();
    emit changed();
}

void OnboardingController::setCountry(const QString &code)
{
    const Country *country = countryByCode(code);
    if (!country)
        return;
    m_country = *country;
    // A state belongs to India only. If it stayed after a change of country, next would submit it
    // along with the other country's code.
    if (!inIndia()) {
        m_state = nullptr;
        m_stateMissing = false;
    }
    emit changed();
}

void OnboardingController::setState(const QString &code)
{
    m_state = indianStateByCode(code);
    m_stateMissing = false;
    emit changed();
}

QString OnboardingController::place() const
{
    // A chosen state wins; India without one gives an empty text, and another country gives its
    // own name.
    return m_state ? m_state->name : inIndia() ? QString() : m_country.name;
}

void OnboardingController::next()
{
    if (m_busy || !stepIsRight())
        return;
    if (!isLast())
        return goTo(m_position + 1);
    // Set before the launch, so that a second click is already turned away.
    m_busy = true;
    launch(submit(this, m_flow, {.country = m_country.code, .fullName = m_fullName, .restaurantName = m_restaurantName,
                                 .state = m_state ? std::optional(m_state->code) : std::nullopt}));
}

bool OnboardingController::stepIsRight()
{
    bool isRight = true;
    // Indexed without a range check: next stops at the last step and back at 0, which keeps
    // m_position inside.
    switch (m_flow->steps()[size_t(m_position)]) {
    case OnboardingStep::You:
        m_fullNameError = OnboardingFlow::validateFullName(m_fullName);
        isRight = m_fullNameError.isEmpty();
        break;
    case OnboardingStep::Restaurant:
        m_restaurantNameError = OnboardingFlow::validateRestaurantName(m_restaurantName);
        isRight = m_restaurantNameError.isEmpty();
        break;
    case OnboardingStep::Location:
        m_stateMissing = inIndia() && !m_state;
        isRight = !m_stateMissing;
        break;
    }
    // Emitted for a right answer too, since an earlier error may just have been cleared.
    emit changed();
    return isRight;
}

void OnboardingController::back()
{
    if (m_position > 0)
        goTo(m_position - 1);
    else if (m_adding)
        providers().get<Navigation>()->pop();
}

void OnboardingController::goTo(int position)
{
    m_position = position;
    emit stepChanged();
}

Task<> OnboardingController::submit(QPointer<OnboardingController> self, std::shared_ptr<OnboardingFlow> flow, OnboardingDetails details)
{
    const QString doing = flow->isAdding() ? "Adding restaurant…" : "Setting up your restaurant…";
    const bool isDone = co_await runBusy(self, doing, flow->submit(details));
    if (!self)
        co_return;
    // Reset after a failure as well, so that next can try again with the same flow.
    self->m_busy = false;
    if (!isDone)
        co_return;
    const auto navigation = self->providers().get<Navigation>();
    const SignedIn *now = self->providers().get<SessionController>()->whoIsSignedIn();
    if (flow->isAdding()) {
        // With nobody signed in, now is null and the typed name is shown instead.
        showToast(self, (now ? now->activeRestaurant().name : details.restaurantName) + " is ready", ToastKind::Success);
        navigation->pop();
    } else {
        showToast(self, "Welcome to Tillora!", ToastKind::Success);
        navigation->goHome();
    }
}

void OnboardingController::signOut()
{
    // The coroutine gets what it needs as parameters, which live in its own frame; captures would
    // be gone with the lambda after the first wait.
    const auto work = [](QPointer<OnboardingController> self, std::shared_ptr<SessionController> session) -> Task<> {
        co_await runBusy(self, "Signing out…", session->signOut());
    };
    launch(work(this, providers().get<SessionController>()));
}

void OnboardingController::contactSupport()
{
    showSupport(providers(), "Setup: " + step());
}

TILLORA_QML_TYPE("Tillora.Pages", OnboardingController)
#include "moc_onboarding_controller.cpp"
