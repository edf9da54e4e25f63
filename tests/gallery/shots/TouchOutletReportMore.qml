// With outlets: further down.
import ".."

ScrolledShot { screen: "OutletReportPage"; by: 1100; onReady: page => page.report.period = 2; steps: ["sees By outlet"] }
