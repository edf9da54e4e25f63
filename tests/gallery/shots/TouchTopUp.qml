// After a month: money for the wallet of somebody who owes some.
import ".."

TouchShot { screen: "CustomerPage"; properties: ({restaurantId, customerId: "CUS001"}); steps: ["click Top up wallet", "fill Amount: 5000"] }
