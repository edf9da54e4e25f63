// After a month: who is expected today.
import ".."

TouchShot { screen: "BookingsPage" }
