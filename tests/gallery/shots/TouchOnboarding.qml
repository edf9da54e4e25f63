import ".."

TouchShot {
    screen: "OnboardingPage"
    properties: ({})
    onReady: page => page.controller.fullName = ""
}
