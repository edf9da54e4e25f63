// With sales that wait for a colleague.
import ".."

TouchShot {
    screen: "SignInPage"
    properties: ({})
    low: true
    onReady: page => page.controller.usePhone()
}
