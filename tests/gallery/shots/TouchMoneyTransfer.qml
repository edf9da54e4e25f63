// After a month: cash goes to the bank.
import ".."

TouchShot { screen: "AccountPage"; properties: ({restaurantId, accountId: "cash"}); steps: ["tap Transfer", "fill Amount: 15000"] }
