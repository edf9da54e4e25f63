import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A date, picked in the month that opens below. The page keeps the value: it gives `value` and listens to changed; in a form it may
// just name the `field`. Days are written as in bills: 20261231.
T.Button {
    id: box
    required property string label       // read by screen readers; shown by what stands around the field
    property string field
    property int value: at.value ?? 0    // 0: none
    property string placeholderText: "Choose"
    property Calendar calendar: Calendar {}          // its `first` and `last` say what can be picked; else from 2020 until today
    property bool invalid: at.error !== ""
    readonly property FormField at: FormField { control: box; name: box.field }
    signal changed(int value)
    implicitWidth: 176
    implicitHeight: Space.control
    font: Type.body
    opacity: enabled ? 1 : 0.4
    text: value > 0 ? calendar.textOf(value) : placeholderText
    Accessible.name: label
    Accessible.description: text
    onClicked: month.open()
    Keys.onDownPressed: month.open()
    contentItem: Label {
        leftPadding: 10
        rightPadding: 32
        text: box.text
        color: box.value > 0 ? WinPalette.text : WinPalette.textSecondary
        Accessible.ignored: true
    }
    background: FieldBox {
        focused: month.visible
        invalid: box.invalid
        hovered: box.hovered
        Icon {
            anchors { right: parent.right; rightMargin: 10; verticalCenter: parent.verticalCenter }
            name: Icons.bookings
            color: WinPalette.textSecondary
        }
        FocusRing { shown: box.visualFocus }
    }
    T.Popup {
        id: month
        y: box.height + Space.tiny
        width: days.implicitWidth + 2 * padding
        height: days.implicitHeight + 2 * padding
        padding: Space.small
        margins: Space.small             // stays inside the window
        focus: true
        background: Flyout {}
        onAboutToShow: days.at = box.value || box.calendar.moved(box.calendar.today, 0)
        MonthGrid {
            id: days
            focus: true
            calendar: box.calendar
            chosen: box.value
            onPicked: day => {
                month.close()
                box.at.set(day)
                box.changed(day)
            }
        }
    }
}
