import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// A biller counts the drawer at the end of their shift, and may hand it to the next one.
Page {
    id: page
    required property string restaurantId
    required property string shiftId
    property bool handsOver: false
    property EndShiftController shift: EndShiftController {
        restaurantId: page.restaurantId
        shiftId: page.shiftId
        handsOver: page.handsOver
        onFinished: Navigation.pop()
    }
    title: handsOver ? "Change shift" : "End shift"
    tinted: true
    unsaved: shift.unsaved
    widest: 600
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(page.width, 600, Space.large)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        ReportCard { part: ({title: page.shift.heading, rows: page.shift.sales}) }
        ReportCard { part: ({title: "Payments", rows: page.shift.payments}) }
        ReportCard { visible: page.shift.tips.length > 0; part: ({title: "Tips (not sales)", rows: page.shift.tips}) }
        ReportCard { part: ({title: "Cash drawer", rows: page.shift.drawer, sum: {label: "Expected in drawer", value: page.shift.expected}, note: page.shift.note}) }
        Card {
            title: "Count the drawer"
            FormText {
                label: "Counted cash"
                prefix: page.shift.symbol
                hints: Qt.ImhFormattedNumbersOnly
                text: page.shift.counted
                onChanged: text => page.shift.counted = text
            }
            Label {
                width: parent.width
                topPadding: Space.small
                bottomPadding: Space.large
                wrapMode: Text.Wrap
                text: page.shift.result
                font: page.shift.tone === Tint.Neutral ? Type.smallText : Type.smallStrong
                color: page.shift.tone === Tint.Neutral ? Colors.muted : page.shift.tone === Tint.Success ? Colors.brand : Colors.danger
            }
            FormText {
                label: "Note"
                optional: true
                maximumLength: 200
                text: page.shift.remark
                onChanged: text => page.shift.remark = text
            }
            SwitchRow {
                inset: 0
                text: "Print the shift report"
                value: page.shift.prints
                onChanged: prints => page.shift.prints = prints
            }
        }
    }
    ActionBar {
        id: foot
        widest: 600
        Button {
            width: parent.width
            main: true
            enabled: !page.shift.saving
            text: page.shift.saving ? "Saving…" : page.handsOver ? "End and hand over" : "End shift"
            onClicked: page.shift.end()
        }
    }
}
