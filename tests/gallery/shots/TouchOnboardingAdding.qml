import ".."

TouchShot {
    screen: "OnboardingPage"
    properties: ({adding: true})
}
