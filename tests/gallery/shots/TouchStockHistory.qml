// After a month: what happened to an item.
import ".."

ScrolledShot { screen: "StockItemPage"; properties: ({restaurantId, itemId: "PANEER"}); by: 600 }
