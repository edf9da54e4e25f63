// After a month: the drawer is counted.
import ".."

TouchShot { screen: "DayClosePage"; properties: ({restaurantId, day: 20261231}); steps: ["fill Opening cash (float): 3000", "fill Counted cash: 13489"] }
