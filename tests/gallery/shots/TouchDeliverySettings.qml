// After a month: how own delivery is set up.
import ".."

TouchShot { screen: "DeliverySettingsPage" }
