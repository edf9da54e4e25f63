import ".."

ShellWindow { setting: "qr"; steps: ["sees Claim and go live"] }
