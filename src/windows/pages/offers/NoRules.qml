pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// What stands where the rules of one kind will be, with examples of them.
Item {
    id: none
    required property var kind           // of an OffersController
    signal acted()
    width: parent?.width ?? 0
    implicitHeight: content.height + Space.page
    CardSurface { width: parent.width; height: content.height + Space.page }
    Column {
        id: content
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(420, parent.width - 2 * Space.large)
        spacing: Space.small
        WinEmpty {
            width: parent.width
            icon: Icons.offers
            title: none.kind.title
            message: none.kind.message
            action: none.kind.add ?? ""
            onActed: none.acted()
        }
        Repeater {
            model: none.kind.examples
            Panel {
                id: example
                required property var modelData
                Item {
                    width: parent?.width ?? 0
                    height: 28
                    Label {
                        anchors { left: parent.left; right: detail.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
                        text: example.modelData.title
                        font: Type.strong
                    }
                    Caption {
                        id: detail
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        text: example.modelData.detail
                    }
                }
            }
        }
    }
}
