// After a month: why the drawer holds what it does.
import ".."

TouchShot { screen: "AccountPage"; properties: ({restaurantId, accountId: "cash"}); low: true }
