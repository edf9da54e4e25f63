// After a month: where somebody lives.
import ".."

TouchShot { screen: "CustomersPage"; steps: ["tap Aarav Mehta", "tap Pick on map", "fill Search an address or place: lane", "sees Koregaon Park, Pune"] }
