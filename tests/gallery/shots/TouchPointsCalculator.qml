import ".."

TouchShot {
    screen: "LoyaltySettingsPage"
    steps: ["click Points calculator"]
}
