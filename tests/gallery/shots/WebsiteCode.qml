// After a month
import ".."

ShellWindow { setting: "qr"; varies: true; steps: ["click T4 QR code", "sees Scan to see the menu & order"] }
