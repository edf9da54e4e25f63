// With outlets: what they took this month.
import ".."

TouchShot { screen: "OutletReportPage"; steps: ["tap Last 7 days", "sees By outlet"] }
