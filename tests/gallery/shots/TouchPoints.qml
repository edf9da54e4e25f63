// After a month: what has happened to somebody's points.
import ".."

TouchShot { screen: "PointsPage"; properties: ({restaurantId, customerId: "CUS001"}) }
