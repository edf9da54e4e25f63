import ".."

TouchShot {
    screen: "LoyaltySettingsPage"
    steps: ["click Loyalty on", "click Wallet"]
}
