import ".."

TouchShot {
    varies: true
    screen: "VerifyPage"
    properties: ({target: codeTarget})
    onReady: page => page.controller.edit("408")
}
