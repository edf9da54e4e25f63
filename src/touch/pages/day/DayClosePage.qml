import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The end of a business day: what was sold, and whether the cash in the drawer is what it should be.
Page {
    id: page
    required property string restaurantId
    required property int day
    property DayCloseController today: DayCloseController {
        restaurantId: page.restaurantId
        day: page.day
        withShifts: true
        onFinished: Navigation.pop()
    }
    title: today.title
    tinted: true
    unsaved: today.unsaved
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(page.width, 720, Space.large)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        Notice { visible: text !== ""; iconName: Icons.closeDay; text: page.today.closedBefore }
        Notice { visible: text !== ""; iconName: Icons.warning; text: page.today.onShift }
        ReportCard { part: ({title: "Sales", rows: page.today.sales, sum: {label: "Net sales", value: page.today.net}, after: page.today.open}) }
        ReportCard { part: ({title: "Payments", rows: page.today.payments}) }
        ReportCard { visible: page.today.tips.length > 0; part: ({title: "Tips (not sales)", rows: page.today.tips}) }
        Card {
            title: "Cash drawer"
            FormText {
                label: "Opening cash (float)"
                help: page.today.openingHint
                prefix: page.today.symbol
                hints: Qt.ImhFormattedNumbersOnly
                text: page.today.opening
                onChanged: text => page.today.opening = text
            }
            Caption { topPadding: Space.large; text: "Cash moved today" }
            DataLines { lines: Array.from(page.today.moves).map(row => ({text: row.label, value: row.value})) }
            Divider { width: parent.width; color: Colors.line }
            DataLine { strong: true; text: "Expected in drawer"; value: page.today.expected }
            Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.today.remark; color: page.today.reading ? Colors.muted : Colors.danger }
            Notice {
                visible: page.today.offline
                iconName: Icons.offline
                leads: true
                text: "Offline: expected cash is only this device's cash bills minus cash expenses. Dues, wallet top-ups, money in or out, transfers and bills settled on another day are left out. Tap to retry."
                onClicked: page.today.readCash()
            }
            Item { width: 1; height: Space.large }
            FormText {
                label: "Counted cash"
                prefix: page.today.symbol
                hints: Qt.ImhFormattedNumbersOnly
                text: page.today.counted
                onChanged: text => page.today.counted = text
            }
            Label {
                width: parent.width
                topPadding: Space.small
                wrapMode: Text.Wrap
                text: page.today.result
                font: page.today.tone === Tint.Neutral ? Type.smallText : Type.smallStrong
                color: page.today.tone === Tint.Neutral ? Colors.muted : page.today.tone === Tint.Success ? Colors.brand : Colors.danger
            }
            Item { width: 1; height: Space.large }
            FormText {
                label: "Note"
                optional: true
                maximumLength: 200
                text: page.today.note
                onChanged: text => page.today.note = text
            }
        }
    }
    ActionBar {
        id: foot
        Button {
            width: parent.width
            main: true
            enabled: !page.today.saving && !page.today.reading
            icon.name: Icons.printer
            text: page.today.saving ? "Saving…" : "Close day and print"
            onClicked: page.today.close()
        }
    }
}
