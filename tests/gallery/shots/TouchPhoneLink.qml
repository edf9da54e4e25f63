import ".."

TouchShot {
    screen: "PhoneLinkPage"
    properties: ({})
    onReady: page => page.controller.edit("5876543210")
}
