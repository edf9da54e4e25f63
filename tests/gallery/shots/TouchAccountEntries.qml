// After a month: what came and went, by day.
import ".."

ScrolledShot { screen: "AccountPage"; properties: ({restaurantId, accountId: "BANKCA"}); by: 400 }
