pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What a table owes, for how long it has been served, and by whom.
Item {
    id: head
    required property TableController order
    property bool framed: true               // hangs from the bar above it; else it lies on a pane
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 18
    Rectangle {                              // its upper corners lie above
        y: -20
        width: parent.width
        height: parent.height + 20
        visible: head.framed
        radius: Size.sheetRadius
        color: Colors.surface
        Shadow { radius: Size.sheetRadius; blur: 12; opacity: 0.5 }
    }
    Column {
        id: all
        x: Space.large
        width: parent.width - 2 * x
        spacing: 10
        Item {
            width: parent.width
            height: figure.height + opened.height
            Label {
                id: figure
                width: parent.width - since.width - Space.small
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 20
                text: head.order.due
                font: Type.figure
            }
            Caption {
                id: opened
                y: figure.height
                width: parent.width
                text: head.order.opened
                font: Type.small
            }
            Fact {
                id: since
                anchors.right: parent.right
                y: 8
                iconName: Icons.clock
                text: head.order.elapsed
            }
        }
        Flow {
            width: parent.width
            spacing: 6
            Repeater {
                model: head.order.facts
                Fact {
                    required property string modelData
                    text: modelData
                }
            }
        }
        Remark { iconName: Icons.customer; text: head.order.customer; ink: Colors.inkSoft }
        Remark { iconName: Icons.note; text: head.order.note; ink: Colors.brand }
    }
}
