// After a month
import ".."

// Where phones say which notifications there are.
TouchShot { screen: "NotificationsPage" }
