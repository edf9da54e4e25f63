import ".."

// Where guests' money goes when they scan a bill.
TouchShot { screen: "BillingSettingsPage"; properties: ({restaurantId, setsUpUpi: true}) }
