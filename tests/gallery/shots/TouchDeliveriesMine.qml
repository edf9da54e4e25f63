// After a month: what the owner brings.
import ".."

ScrolledShot { screen: "DeliveriesPage"; by: 500; steps: ["tap Reassign …", "tap Me"] }
