import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Which table it is, since when, and what it owes.
Item {
    id: head
    required property TableController order
    property bool embedded: false
    signal closed()
    implicitHeight: order.isFree ? title.height : since.y + since.height
    Label {
        id: title
        anchors { left: parent.left; right: due.left; rightMargin: Space.medium }
        visible: head.embedded || !head.order.isFree
        text: `Table ${head.order.title}`
        font: head.embedded ? Type.title : Type.figure
        Accessible.role: Accessible.Heading
    }
    Label {
        id: due
        anchors { right: close.visible ? close.left : parent.right; baseline: title.baseline }
        text: head.order.due
        font: Type.due
    }
    Caption {
        id: since
        anchors.top: title.bottom
        width: parent.width
        text: head.order.isFree ? head.order.seats : `${head.order.opened}${head.order.seats === "" ? "" : " · " + head.order.seats} · ${head.order.elapsed}`
    }
    IconButton {
        id: close
        anchors { right: parent.right; rightMargin: -10; verticalCenter: title.verticalCenter }
        visible: head.embedded
        icon.name: Icons.close
        icon.width: 12
        text: "Close"
        onClicked: head.closed()
    }
}
