import ".."

TouchShot {
    textScale: 1.3
    screen: "OnboardingPage"
    properties: ({})
    onReady: page => {
        page.controller.next()
        page.controller.restaurantName = "Green Leaf Kitchen"
        page.controller.next()
        page.controller.next()               // without a state
    }
}
