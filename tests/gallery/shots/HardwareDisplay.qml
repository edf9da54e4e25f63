import ".."

// With a scale that isn't plugged in, and a display that was closed.
ShellWindow {
    varies: true
    setting: "hardware"
    onOpened: page => {
        page.devices.set("port", "ttyUSB0")
        page.devices.set("display", true)
        Qt.callLater(() => page.scrolled = 560)
    }
}
