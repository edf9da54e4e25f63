import ".."

TouchShot {
    varies: true
    busy: true                               // the seconds pass
    screen: "SignInPage"
    properties: ({})
    onReady: page => {
        page.controller.usePhone()
        page.controller.edit("9876543210")
        page.controller.sendCodeByChoice()
    }
}
