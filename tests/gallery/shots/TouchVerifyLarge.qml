import ".."

TouchShot {
    varies: true
    low: true
    textScale: 1.3
    screen: "VerifyPage"
    properties: ({target: codeTarget})
    onReady: page => {
        page.controller.edit("408")
        page.controller.countdown = 0
    }
}
