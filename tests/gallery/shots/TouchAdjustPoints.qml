// After a month: points taken from somebody who has fewer.
import ".."

TouchShot { screen: "CustomerPage"; properties: ({restaurantId, customerId: "CUS001"}); steps: ["click Adjust points", "click Take away", "fill Points: 900", "click Save"] }
