import ".."

ShellWindow {
    setting: "printers"
    steps: ["click Add printer", "click KOT printer", "click Wi-Fi / LAN", "fill IP address: 192.168.1.500", "press Return"]
}
