// After a month: what an entry was, and how it can change.
import ".."

TouchShot { screen: "AccountPage"; properties: ({restaurantId, accountId: "cash"}); steps: ["tap Sale"] }
