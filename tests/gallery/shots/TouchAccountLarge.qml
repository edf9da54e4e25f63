// After a month: the drawer, for somebody who needs large text.
import ".."

TouchShot { screen: "AccountPage"; properties: ({restaurantId, accountId: "cash"}); textScale: 1.3 }
