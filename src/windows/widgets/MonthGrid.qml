pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A month to pick a day in, and the way to others. By keyboard arrows go from day to day, Page Up and Page Down from month to
// month, and Enter picks. The page keeps what is chosen.
FocusScope {
    id: grid
    required property Calendar calendar
    property int chosen: 0               // such as 20261231; 0: none
    property int at: chosen || calendar.today        // the day that the keyboard is at; it decides which month shows
    readonly property int month: calendar.monthOf(at)
    property bool byKeyboard: false
    signal picked(int day)
    implicitWidth: 7 * 36
    implicitHeight: column.height
    onChosenChanged: if (chosen) at = chosen

    function move(days: int, months: int): void {
        at = calendar.moved(at, days, months)
    }

    Column {
        id: column
        width: parent.width
        Item {
            width: parent.width
            height: 36
            Label {
                x: Space.small
                anchors.verticalCenter: parent.verticalCenter
                text: grid.calendar.titleOf(grid.month)
                font: Type.strong
                Accessible.role: Accessible.Heading
            }
            Row {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                IconButton {
                    enabled: grid.month > 0
                    icon.name: Icons.chevronLeft
                    text: "Previous month"
                    onClicked: grid.move(0, -1)
                }
                IconButton {
                    enabled: grid.month < grid.calendar.months - 1
                    icon.name: Icons.chevronRight
                    text: "Next month"
                    onClicked: grid.move(0, 1)
                }
            }
        }
        Row {
            Repeater {
                model: ["Mo", "Tu", "We", "Th", "Fr", "Sa", "Su"]
                Caption {
                    required property string modelData
                    width: 36
                    height: 28
                    horizontalAlignment: Text.AlignHCenter
                    text: modelData
                }
            }
        }
        Grid {
            id: days
            focus: true
            activeFocusOnTab: true
            columns: 7
            Accessible.role: Accessible.Table
            Accessible.name: grid.calendar.textOf(grid.at)
            Accessible.focusable: true
            Keys.onPressed: event => {
                const step = {[Qt.Key_Left]: [-1, 0], [Qt.Key_Right]: [1, 0], [Qt.Key_Up]: [-7, 0], [Qt.Key_Down]: [7, 0],
                              [Qt.Key_PageUp]: [0, -1], [Qt.Key_PageDown]: [0, 1]}[event.key]
                const picks = [Qt.Key_Return, Qt.Key_Enter, Qt.Key_Space].includes(event.key)
                event.accepted = picks || step !== undefined
                grid.byKeyboard = grid.byKeyboard || event.accepted
                if (step)
                    grid.move(...step)
                else if (picks && !event.isAutoRepeat)
                    grid.picked(grid.at)
            }
            Repeater {
                model: grid.calendar.daysOf(grid.month)
                T.AbstractButton {
                    id: cell
                    required property var modelData
                    readonly property bool chosen: text !== "" && modelData.day === grid.chosen
                    width: 36
                    height: 36
                    focusPolicy: Qt.NoFocus
                    enabled: modelData.allowed
                    text: modelData.number > 0 ? modelData.number : ""
                    Accessible.name: `${text} ${grid.calendar.titleOf(grid.month)}`
                    Accessible.ignored: text === ""
                    Accessible.selected: chosen
                    onClicked: grid.picked(modelData.day)
                    Rectangle {
                        anchors { fill: parent; margins: 2 }
                        radius: 4
                        color: cell.chosen ? WinPalette.accent : "transparent"
                        border.width: cell.modelData.today && cell.text !== "" && !cell.chosen ? 1 : 0
                        border.color: WinPalette.accent
                        HoverFill {
                            anchors.fill: parent
                            hovered: cell.hovered
                            selected: cell.down
                        }
                        FocusRing {
                            shown: days.activeFocus && grid.byKeyboard && cell.text !== "" && cell.modelData.day === grid.at
                            inside: true
                        }
                    }
                    Label {
                        anchors.fill: parent
                        horizontalAlignment: Text.AlignHCenter
                        text: cell.text
                        font: cell.chosen || cell.modelData.today ? Type.strong : Type.body
                        color: cell.chosen ? WinPalette.onAccent : !cell.modelData.allowed ? WinPalette.textTertiary : cell.modelData.today ? WinPalette.accentText : WinPalette.text
                        opacity: cell.modelData.allowed ? 1 : 0.5
                        Accessible.ignored: true
                    }
                }
            }
        }
    }
}
