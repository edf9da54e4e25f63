pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What came in and went out since the day began, side by side; a line shows its entries.
Card {
    id: card
    required property var today              // AccountController.today
    required property int filter             // of the entries below
    readonly property bool quiet: Array.from(today.cameLines ?? []).length + Array.from(today.wentLines ?? []).length === 0
    signal chosen(int filter)
    title: "Today so far"
    component Side: Column {
        id: side
        required property string text
        required property string sum
        required property var lines
        property bool came: false
        width: (card.width - 48) / 2
        Label { text: side.text; font: Type.caption; color: Colors.inkSoft }
        Label { width: parent.width; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 14; text: side.sum; font: Type.title; color: side.came ? Colors.brand : Colors.ink }
        Repeater {
            model: side.lines
            Pressable {
                id: line
                required property var modelData
                readonly property bool shown: modelData.filter === card.filter
                width: side.width
                height: Math.max(Size.target, words.height + 6)
                text: modelData.text
                Accessible.description: modelData.value
                onClicked: card.chosen(shown ? 0 : modelData.filter)
                background: Rectangle { x: -6; width: parent.width + 6; radius: Size.radius; color: line.shown ? Colors.brandSoft : line.down || line.hovered ? Colors.fill : "transparent" }
                Column {
                    id: words
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width
                    Label { width: parent.width; wrapMode: Text.Wrap; text: line.modelData.text; font: Type.caption; color: Colors.inkSoft; Accessible.ignored: true }
                    Label { text: line.modelData.value; font: Type.smallStrong; Accessible.ignored: true }
                }
                FocusRing { shown: line.visualFocus }
            }
        }
    }
    Label { visible: card.quiet; text: "Nothing in or out yet today."; color: Colors.muted }
    Caption { visible: !card.quiet; bottomPadding: Space.small; text: "Tap a line to see its entries" }
    Item {
        width: parent.width
        height: 22
        visible: !card.quiet
        Accessible.role: Accessible.Graphic
        Accessible.name: card.today.spoken ?? ""
        Row {
            id: bar
            readonly property real share: card.today.share ?? 0
            readonly property real room: parent.width - spacing
            spacing: share > 0 && share < 1 ? 2 : 0
            Rectangle { width: Math.max(bar.share > 0 ? 4 : 0, bar.room * bar.share); height: 10; radius: 5; color: Colors.focus }
            Rectangle { width: Math.max(bar.share < 1 ? 4 : 0, bar.room * (1 - bar.share)); height: 10; radius: 5; color: Colors.edge }
        }
    }
    Row {
        visible: !card.quiet
        spacing: Space.large
        Side { text: "Came in"; sum: card.today.came ?? ""; lines: card.today.cameLines ?? []; came: true }
        Side { text: "Went out"; sum: card.today.went ?? ""; lines: card.today.wentLines ?? [] }
    }
}
