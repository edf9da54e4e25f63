import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One booking, or somebody who waits for a table.
Pressable {
    id: row
    required property string bookingId
    required property string title
    required property string time
    required property string detail
    required property string status
    required property int tone
    required property bool late
    required property bool active
    readonly property string tag: late ? "Late" : status === "Booked" ? "" : status
    width: ListView.view?.width ?? 0
    implicitHeight: Math.max(64, words.height + 24)
    text: `${title.replace(" · ", ", ")}, ${time}`
    Accessible.description: tag
    background: Rectangle {
        radius: Size.radius
        color: row.down || row.hovered ? Colors.fill : Colors.raised
        border.color: Colors.line
    }
    Rectangle {
        id: when
        x: Space.medium
        anchors.verticalCenter: parent.verticalCenter
        width: Math.max(78, clock.implicitWidth + 12)         // so that names stand below each other
        height: 44
        radius: 6
        opacity: row.active ? 1 : 0.5
        color: row.late ? Colors.dangerSoft : Colors.brandSoft
        Label { id: clock; anchors.centerIn: parent; text: row.time; font: Type.smallStrong; color: row.late ? Colors.danger : Colors.brandInk; Accessible.ignored: true }
    }
    Column {
        id: words
        anchors { left: when.right; leftMargin: Space.medium; right: mark.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: row.title; font: Type.strong; Accessible.ignored: true }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: Fit.parts(row.detail) }
    }
    Tag { id: mark; anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter } visible: text !== ""; text: row.tag; tone: row.late ? Tint.Danger : row.tone }
    FocusRing { shown: row.visualFocus }
}
