import ".."

TouchShot {
    textScale: 1.3
    screen: "SignInPage"
    properties: ({})
    onReady: page => {
        page.controller.usePhone()
        page.controller.edit("5876543210")
        page.controller.sendCode()
    }
}
