// After a month: how far our riders go, and what that costs.
import ".."

ScrolledShot { screen: "DeliverySettingsPage"; steps: ["tap Area and charges"]; by: 200 }
