import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The end of a business day: what was sold, and whether the cash in the drawer is what it should be.
FocusScope {
    id: page
    required property string restaurantId
    required property int day
    property DayCloseController today: DayCloseController {
        restaurantId: page.restaurantId
        day: page.day
        onFinished: page.leave()
    }
    readonly property bool unsaved: today.unsaved
    function leave(): void { (T.StackView.view as PageStack).leave() }

    WinBoard {
        id: board
        anchors { fill: parent; bottomMargin: foot.height }
        maximumWidth: 1000
        title: page.today.title
        subtitle: `${page.today.restaurantName} · prints a Day close (Z report) on the bill printer`
        InfoBar {
            width: parent.width
            visible: message !== ""
            tone: Tint.Success
            message: page.today.closedBefore
        }
        GridLayout {
            width: parent.width
            columns: width >= 700 ? 2 : 1
            columnSpacing: Space.large
            rowSpacing: Space.large
            WinSection {
                Layout.fillHeight: false
                Layout.alignment: Qt.AlignTop
                title: "Sales"
                FactRows { rows: page.today.sales }
                SumRow { label: "Net sales"; value: page.today.net }
                FactRows { rows: page.today.open }
            }
            ColumnLayout {
                Layout.fillWidth: true
                Layout.fillHeight: false
                Layout.preferredWidth: 1
                spacing: Space.large
                WinSection {
                    title: "Payments"
                    FactRows { rows: page.today.payments }
                }
                WinSection {
                    title: "Cash drawer"
                    DrawerField {
                        label: "Opening cash (float)"
                        symbol: page.today.symbol
                        text: page.today.opening
                        autofocus: true
                        onChanged: text => page.today.opening = text
                        onSubmitted: counted.field.forceActiveFocus(Qt.TabFocusReason)
                    }
                    Caption {
                        topPadding: Space.small
                        text: "Cash moved today"
                    }
                    FactRows { rows: page.today.moves }
                    SumRow { label: "Expected in drawer"; value: page.today.expected }
                    WinNote {
                        visible: text !== ""
                        leftPadding: 0
                        text: page.today.remark
                        color: page.today.reading ? WinPalette.textSecondary : WinPalette.warningInk
                    }
                    InfoBar {
                        width: parent.width
                        visible: page.today.offline
                        tone: Tint.Warning
                        title: "Offline"
                        message: "Expected cash is only this device's cash bills minus cash expenses. Dues, wallet top-ups, money in or out, transfers and bills settled on another day are left out."
                        action: "Retry"
                        onActed: page.today.readCash()
                    }
                    DrawerField {
                        id: counted
                        label: "Counted cash"
                        symbol: page.today.symbol
                        result: page.today.result
                        tells: page.today.tone !== Tint.Neutral
                        ink: page.today.tone === Tint.Neutral ? WinPalette.textSecondary : page.today.tone === Tint.Success ? WinPalette.accentText : WinPalette.warningInk
                        text: page.today.counted
                        onChanged: text => page.today.counted = text
                    }
                    Item { width: 1; height: Space.medium }
                    WinField {
                        width: parent.width
                        label: "Note (optional)"
                        placeholderText: "Anything the owner should know"
                        maximumLength: 200
                        text: page.today.note
                        onChanged: text => page.today.note = text
                    }
                }
            }
        }
    }
    PageFoot {
        id: foot
        maximumWidth: board.maximumWidth
        Button {
            implicitHeight: Space.mainAction
            enabled: !page.today.saving
            text: "Cancel"
            onClicked: (page.T.StackView.view as PageStack).goBack()
        }
        Button {
            implicitHeight: Space.mainAction
            main: true
            horizontalPadding: Space.large
            enabled: !page.today.saving && !page.today.reading
            icon.name: Icons.printer
            text: page.today.saving ? "Saving…" : "Close day and print"
            onClicked: page.today.close()
        }
    }
}
