pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks for a day: one tap for those that are wanted most, a calendar for the others.
Sheet {
    id: dialog
    required property DayForm form
    title: form.title
    Column {
        width: parent.width
        spacing: Space.page
        Row {
            id: quick
            width: parent.width
            spacing: Space.small
            Repeater {
                model: dialog.form.quick
                Pressable {
                    id: choice
                    required property var modelData
                    readonly property bool chosen: modelData.day === dialog.form.selected
                    width: (quick.width - 2 * quick.spacing) / 3
                    height: Math.max(Size.target, words.height + 20)
                    enabled: modelData.allowed
                    text: modelData.text
                    Accessible.selected: chosen
                    onClicked: dialog.form.pick(modelData.day)
                    background: Rectangle {
                        radius: Size.radius
                        color: choice.chosen ? Colors.action : choice.down ? Colors.fill : Colors.raised
                        border.width: choice.chosen ? 0 : 1
                        border.color: Colors.line
                    }
                    Column {
                        id: words
                        anchors.verticalCenter: parent.verticalCenter
                        x: 6
                        width: parent.width - 12
                        spacing: 2
                        Label {
                            width: parent.width
                            horizontalAlignment: Text.AlignHCenter
                            fontSizeMode: Text.HorizontalFit
                            minimumPixelSize: 11
                            text: choice.text
                            font: Type.smallStrong
                            color: choice.chosen ? "white" : choice.enabled ? Colors.ink : Colors.faint
                            Accessible.ignored: true
                        }
                        Caption {
                            width: parent.width
                            visible: text !== ""
                            horizontalAlignment: Text.AlignHCenter
                            wrapMode: Text.Wrap
                            maximumLineCount: 2
                            text: choice.modelData.caption
                            font: Type.hint
                            color: choice.chosen ? "#d9ffffff" : Colors.muted
                        }
                    }
                    FocusRing { shown: choice.visualFocus }
                }
            }
        }
        MonthPager {
            calendar: dialog.form.calendar
            from: dialog.form.selected
            onPicked: day => dialog.form.pick(day)
        }
    }
}
