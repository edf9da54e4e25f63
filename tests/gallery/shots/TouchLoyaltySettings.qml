import ".."

TouchShot { screen: "LoyaltySettingsPage" }
