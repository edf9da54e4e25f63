import QtQuick
import Tillora.Kit
import Tillora.Touch

// A customer, and what they owe or have paid ahead; or what unfolds the archived ones.
Pressable {
    id: row
    required property string customerId
    required property string name
    required property string initials
    required property string detail
    required property string amount
    required property bool owes
    required property bool archived
    property bool unfolded: false
    readonly property bool folds: customerId === ""
    implicitHeight: Math.max(folds ? Size.target : 68, words.height + 24)
    text: name
    Accessible.description: detail
    background: Rectangle {
        color: row.down || row.hovered ? Colors.fill : "transparent"
        Divider {
            x: 54 + row.leftPadding
            width: parent.width - x - (row.rightPadding > Space.large ? row.rightPadding : 0)      // to the edge of a phone, or of its column
            anchors.bottom: parent.bottom
            visible: !row.folds
        }
    }
    Monogram {
        id: avatar
        x: row.leftPadding
        anchors.verticalCenter: parent.verticalCenter
        visible: !row.folds
        opacity: row.archived ? 0.5 : 1
        person: true
        size: 42
        text: row.initials
    }
    Icon {
        x: row.leftPadding + 12
        anchors.verticalCenter: parent.verticalCenter
        visible: row.folds
        size: 18
        name: row.unfolded ? Icons.chevronUp : Icons.chevronDown
        color: Colors.brand
    }
    Column {
        id: words
        anchors { left: avatar.right; leftMargin: Space.medium; right: balance.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        spacing: 1
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: row.name
            font: row.folds ? Type.smallStrong : Type.strong
            color: row.folds ? Colors.brand : row.archived ? Colors.muted : Colors.ink
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: Fit.parts(row.detail)
            Accessible.ignored: true
        }
    }
    Column {
        id: balance
        anchors { right: parent.right; rightMargin: row.rightPadding; verticalCenter: parent.verticalCenter }
        visible: row.amount !== ""
        spacing: 1
        Label {
            anchors.right: parent.right
            text: row.amount
            font: Type.strong
            color: row.owes ? Colors.danger : Colors.brand
        }
        Caption {
            anchors.right: parent.right
            text: row.owes ? "due" : "advance"
        }
    }
    FocusRing { shown: row.visualFocus; inside: true }
}
