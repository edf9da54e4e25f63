import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One rider for those at the counter: whether they are on duty, and the restaurant's cash they carry. Cash of somebody who went home
// is the one that waits.
Rectangle {
    id: card
    required property var rider              // see RidersController
    signal cashWanted()
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 28
    radius: 8
    color: Colors.raised
    border.color: Colors.line
    Column {
        id: all
        x: 14
        y: 14
        width: parent.width - 2 * x
        Row {
            width: parent.width
            spacing: Space.medium
            Monogram { id: face; person: true; text: card.rider.initials ?? "" }
            Column {
                id: words
                width: parent.width - face.width - Space.medium
                Item {
                    width: parent.width
                    height: Math.max(name.height, duty.height)
                    Label { id: name; width: Math.min(implicitWidth, parent.width - duty.width - Space.small); wrapMode: Text.Wrap; text: card.rider.name ?? ""; font: Type.strong }
                    Tag { id: duty; anchors { left: name.right; leftMargin: Space.small; verticalCenter: parent.verticalCenter } text: card.rider.onDuty ? "On duty" : ""; tone: Tint.Success }
                }
                Caption { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(card.rider.state ?? "") }
            }
        }
        Item {
            width: parent.width
            height: Math.max(card.rider.takes ? Size.target : 0, sum.height) + 10
            Column {
                id: sum
                anchors { left: parent.left; leftMargin: 52; right: take.left; rightMargin: Space.small; bottom: parent.bottom }
                Caption { width: parent.width; text: card.rider.cash === "" ? "No cash account yet" : "Cash in hand" }
                Label { width: parent.width; visible: text !== ""; text: card.rider.cash ?? ""; font: Type.title; color: card.rider.takes ? Colors.ink : Colors.muted }
            }
            ActionTile {
                id: take
                anchors { right: parent.right; bottom: parent.bottom }
                width: visible ? implicitWidth : 0
                height: Size.target
                visible: card.rider.takes ?? false
                chosen: !card.rider.onDuty
                text: "Take cash"
                onClicked: card.cashWanted()
            }
        }
        Caption { x: 52; width: parent.width - x; topPadding: 8; visible: text !== ""; wrapMode: Text.Wrap; text: Fit.parts(card.rider.last ?? "") }
    }
}
