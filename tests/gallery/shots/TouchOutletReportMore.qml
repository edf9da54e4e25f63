// With outlets: further down.
import ".."

ScrolledShot { screen: "OutletReportPage"; by: 1100; steps: ["tap Last 7 days", "sees By outlet"] }
