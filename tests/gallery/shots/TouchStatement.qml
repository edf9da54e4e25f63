// After a month: all that happened on somebody's account.
import ".."

TouchShot { screen: "StatementPage"; properties: ({restaurantId: "26SPCRTE01", customerId: "CUS001"}) }
