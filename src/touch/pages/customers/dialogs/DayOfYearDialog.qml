pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks for a day of each year, and for the year where it is known.
Sheet {
    id: dialog
    required property DayOfYearForm form
    property string view: "days"             // or "months", "years"
    title: form.title
    subtitle: form.heading
    confirmLabel: "Done"
    canConfirm: form.day > 0
    removeLabel: form.removable ? "Remove" : ""
    onConfirmed: form.confirm()
    onRemoveWanted: form.remove()

    function toggle(wanted: string): void { view = view === wanted ? "days" : wanted }

    component Cell: Pressable {
        id: cell
        property bool chosen: false
        property bool marked: false          // it is now
        property bool round: false
        height: Size.target
        Accessible.selected: chosen
        background: Rectangle {
            anchors.centerIn: parent
            width: cell.round ? 40 : cell.width
            height: cell.round ? 40 : cell.height
            radius: cell.round ? 20 : Size.radius
            color: cell.chosen ? Colors.action : cell.down ? Colors.fill : "transparent"
            border.width: cell.marked && !cell.chosen ? 1.5 : cell.round || cell.chosen ? 0 : 1
            border.color: cell.marked ? Colors.brand : Colors.line
        }
        contentItem: Label {
            horizontalAlignment: Text.AlignHCenter
            text: cell.text
            font: cell.chosen ? Type.smallStrong : Type.small
            color: cell.chosen ? "white" : cell.marked ? Colors.brand : Colors.ink
            Accessible.ignored: true
        }
        FocusRing { shown: cell.visualFocus }
    }

    Row {
        width: parent.width
        height: Math.max(Size.target, month.height) + Space.small
        spacing: Space.small
        Chip { id: month; chosen: dialog.view === "months"; text: dialog.form.months[dialog.form.month - 1].text; onClicked: dialog.toggle("months") }
        Chip { id: year; chosen: dialog.view === "years"; text: dialog.form.year > 0 ? dialog.form.year : "Any year"; onClicked: dialog.toggle("years") }
        Item { width: parent.width - month.width - year.width - 2 * Size.target - 4 * parent.spacing; height: 1 }
        IconButton { enabled: dialog.view === "days"; opacity: enabled ? 1 : 0; icon.name: Icons.chevronLeft; text: "Previous month"; onClicked: dialog.form.step(-1) }
        IconButton { enabled: dialog.view === "days"; opacity: enabled ? 1 : 0; icon.name: Icons.chevronRight; text: "Next month"; onClicked: dialog.form.step(1) }
    }
    Item {
        width: parent.width
        height: 316
        Column {
            width: parent.width
            visible: dialog.view === "days"
            DragHandler {
                target: null
                yAxis.enabled: false
                onActiveChanged: if (!active && Math.abs(centroid.velocity.x) > 200) dialog.form.step(centroid.velocity.x > 0 ? -1 : 1)
            }
            Row {
                width: parent.width
                height: 32
                visible: dialog.form.year > 0
                Repeater {
                    model: ["M", "T", "W", "T", "F", "S", "S"]
                    Caption { required property string modelData; width: parent.width / 7; height: 32; horizontalAlignment: Text.AlignHCenter; text: modelData }
                }
            }
            Caption { height: 32; visible: dialog.form.year === 0; text: "Add a year to see weekdays" }
            Grid {
                id: grid
                width: parent.width
                columns: 7
                Repeater {
                    model: dialog.form.before + dialog.form.days
                    Cell {
                        required property int index
                        readonly property int day: index + 1 - dialog.form.before
                        width: grid.width / 7
                        opacity: day > 0 ? 1 : 0
                        enabled: day > 0
                        round: true
                        text: day
                        chosen: day === dialog.form.day
                        marked: day === dialog.form.today
                        onClicked: dialog.form.day = day
                    }
                }
            }
        }
        Grid {
            id: months
            width: parent.width
            visible: dialog.view === "months"
            columns: 3
            spacing: Space.small
            Repeater {
                model: dialog.form.months
                Cell {
                    required property var modelData
                    width: (months.width - 2 * months.spacing) / 3
                    text: modelData.text.slice(0, 3)
                    Accessible.name: modelData.text
                    chosen: modelData.value === dialog.form.month
                    marked: modelData.value === dialog.form.thisMonth
                    onClicked: {
                        dialog.form.month = modelData.value
                        dialog.view = "days"
                    }
                }
            }
        }
        GridView {
            id: years
            readonly property int around: dialog.form.year > 0 ? dialog.form.year : dialog.form.years[1].value - 30
            width: parent.width + Space.small
            height: parent.height
            visible: dialog.view === "years"
            clip: true
            cellWidth: width / 4
            cellHeight: 52
            boundsBehavior: Flickable.StopAtBounds
            model: dialog.form.years
            T.ScrollBar.vertical: ScrollBar {}
            onVisibleChanged: if (visible) positionViewAtIndex(dialog.form.years[1].value - around + 1, GridView.Center)
            delegate: Cell {
                required property var modelData
                width: years.cellWidth - Space.small
                text: modelData.text
                chosen: modelData.value === dialog.form.year
                onClicked: {
                    dialog.form.year = modelData.value
                    dialog.view = "days"
                }
            }
        }
    }
}
