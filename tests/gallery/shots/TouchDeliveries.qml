// After a month: who brings which order.
import ".."

TouchShot { screen: "DeliveriesPage" }
