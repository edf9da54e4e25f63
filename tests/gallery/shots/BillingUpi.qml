import ".."

// The end of a long tab, with something missing.
ShellWindow {
    setting: "billing"
    tab: 1
    onOpened: page => {
        page.controller.upi.on = true
        page.controller.upi.typed = "spiceroute"
        page.controller.upi.problem = "That is not a UPI ID. It looks like name@bank."
        page.scrolled = 1700
    }
}
