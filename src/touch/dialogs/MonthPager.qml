pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The months of a calendar, which turn under a finger. The page keeps the chosen days.
Rectangle {
    id: pager
    required property Calendar calendar
    required property int from               // the first and last day that are chosen, such as 20261231
    property int to: from
    property int month: 0                    // the one that shows
    signal picked(int day)
    implicitWidth: parent?.width ?? 0
    implicitHeight: column.height + 20
    radius: Size.radius
    color: Colors.raised
    border.color: Colors.line

    function show(day: int): void { months.currentIndex = calendar.monthOf(day) }

    Column {
        id: column
        x: Space.small
        y: Space.small
        width: parent.width - 2 * x
        spacing: Space.tiny
        Item {
            width: parent.width
            height: Size.target
            IconButton {
                enabled: pager.month > 0
                icon.name: Icons.chevronLeft
                text: "Previous month"
                onClicked: months.currentIndex = pager.month - 1
            }
            Label {
                anchors.centerIn: parent
                text: pager.calendar.titleOf(pager.month)
                font: Type.strong
                Accessible.role: Accessible.Heading
            }
            IconButton {
                anchors.right: parent.right
                enabled: pager.month < pager.calendar.months - 1
                icon.name: Icons.chevronRight
                text: "Next month"
                onClicked: months.currentIndex = pager.month + 1
            }
        }
        Row {
            width: parent.width
            Repeater {
                model: ["Mo", "Tu", "We", "Th", "Fr", "Sa", "Su"]
                Caption {
                    required property string modelData
                    width: column.width / 7
                    horizontalAlignment: Text.AlignHCenter
                    text: modelData
                    font: Type.hint
                }
            }
        }
        ListView {
            id: months
            width: parent.width
            height: 6 * Size.target
            clip: true
            orientation: ListView.Horizontal
            snapMode: ListView.SnapOneItem
            highlightRangeMode: ListView.StrictlyEnforceRange
            highlightMoveDuration: Motion.reduced ? 0 : 320
            boundsBehavior: Flickable.StopAtBounds
            model: pager.calendar.months
            Component.onCompleted: pager.show(pager.from)
            onWidthChanged: positionViewAtIndex(currentIndex, ListView.Beginning)
            onCurrentIndexChanged: pager.month = currentIndex
            delegate: Grid {
                id: grid
                required property int index
                columns: 7
                Repeater {
                    model: pager.calendar.daysOf(grid.index)
                    Pressable {
                        id: cell
                        required property var modelData
                        readonly property bool isEnd: modelData.number > 0 && (modelData.day === pager.from || modelData.day === pager.to)
                        readonly property bool isBetween: modelData.number > 0 && modelData.day > pager.from && modelData.day < pager.to
                        width: months.width / 7
                        height: Size.target
                        enabled: modelData.allowed
                        text: modelData.number > 0 ? modelData.number : ""
                        Accessible.name: `${text} ${pager.calendar.titleOf(grid.index)}`
                        Accessible.ignored: !modelData.allowed
                        Accessible.selected: isEnd
                        onClicked: pager.picked(modelData.day)
                        Rectangle {
                            anchors.centerIn: parent
                            width: cell.isBetween ? parent.width : 38
                            height: 38
                            radius: cell.isBetween ? 0 : Size.radius
                            color: cell.isEnd ? Colors.action : cell.isBetween ? Colors.brandSoft : cell.down ? Colors.fill : "transparent"
                            border.width: cell.modelData.today && cell.modelData.number > 0 && !cell.isEnd ? 1.5 : 0
                            border.color: Colors.action
                        }
                        Label {
                            anchors.centerIn: parent
                            text: cell.text
                            font: cell.isEnd || cell.modelData.today ? Type.smallStrong : Type.small
                            color: cell.isEnd ? "white" : !cell.modelData.allowed ? Colors.faint : cell.modelData.today ? Colors.brand : Colors.ink
                            Accessible.ignored: true
                        }
                        FocusRing { shown: cell.visualFocus; inside: true }
                    }
                }
            }
        }
    }
}
