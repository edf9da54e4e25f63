import ".."

ShellWindow {
    setting: "loyalty"
    steps: ["click Loyalty on", "click Wallet"]
}
