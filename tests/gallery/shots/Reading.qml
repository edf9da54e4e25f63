pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A page that is read: figures, charts, sums.
T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    WinBoard {
        anchors { fill: parent; bottomMargin: foot.height }
        title: "Reports"
        subtitle: "Spice Route · 25 Dec to 31 Dec 2026"
        actions: Button { text: "Export"; icon.name: Icons.exportFile }
        WinFigures {
            figures: [{label: "Net sales", value: "₹284560", caption: "412 bills", badge: "+13% against the week before"}, {label: "Bills", value: "412", change: "+8.1%"},
                      {label: "Average bill", value: "₹690.68", change: "−4.4%"}, {label: "Discounts", value: "₹8420", lost: true}]
        }
        WinCardGrid {
            WinSection {
                title: "Sales by day"
                trailing: WinSegmented {
                    compact: true
                    segments: [{value: 1, text: "Amount"}, {value: 2, text: "Bills"}]
                    selected: 1
                }
                WinBars {
                    best: 2
                    bars: [["Fri", 38], ["Sat", 52], ["Sun", 56], ["Mon", 0], ["Tue", 30]].map(([label, value]) => ({label, value, tip: `${label}: ${value}`}))
                }
                WinNote { text: "Best day 27 Dec" }
            }
            WinSection {
                title: "Payments"
                Repeater {
                    model: [["Cash", 0.7, Icons.cash], ["UPI · counter QR with a very long name indeed", 0.3, Icons.card]]
                    WinFigureRow {
                        required property var modelData
                        icon: modelData[2]
                        label: modelData[0]
                        value: `₹${Math.round(100000 * modelData[1])}`
                        share: modelData[1]
                    }
                }
            }
            WinSection {
                title: "Recent bills"
                margin: Space.small
                trailing: LinkButton { text: "See all bills" }
                Repeater {
                    model: [["SR-041", "Payment pending", Tint.Warning], ["SR-040", "", 0], ["SR-039", "Cancelled", Tint.Danger]]
                    RecordRow {
                        required property var modelData
                        opens: true
                        title: modelData[0]
                        detail: "9:12 PM · Dine-in · 4 items"
                        badge: modelData[1]
                        tone: modelData[2]
                        amount: "₹1240"
                        struck: tone === Tint.Danger
                        lead: WinMonogram { quiet: true; text: "T4" }
                    }
                }
            }
        }
    }
    PageFoot {
        id: foot
        Button { implicitHeight: Space.mainAction; text: "Cancel" }
        Button { implicitHeight: Space.mainAction; main: true; text: "Close day and print"; icon.name: Icons.printer }
    }
}
