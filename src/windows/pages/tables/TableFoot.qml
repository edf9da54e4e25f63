import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// More for the table, or its bill.
Item {
    id: foot
    required property TableController order
    required property bool embedded
    readonly property int margin: embedded ? Space.page : Space.medium
    readonly property real share: (width - 2 * margin - 2 * Space.small) / 10
    implicitHeight: Space.mainAction + 2 * Space.medium
    Divider {
        x: foot.embedded ? 0 : foot.margin
        width: parent.width - 2 * x
    }
    Row {
        x: foot.margin
        y: Space.medium
        spacing: Space.small
        Button { width: 3 * foot.share; height: Space.mainAction; icon.name: Icons.add; text: "New KOT"; onClicked: foot.order.newKot() }
        Button { width: 3 * foot.share; height: Space.mainAction; icon.name: Icons.takeaway; text: "Takeaway"; onClicked: foot.order.takeaway() }
        Button {
            width: 4 * foot.share
            height: Space.mainAction
            main: true
            enabled: foot.order.canAct
            icon.name: Icons.receipt
            text: foot.order.action
            onClicked: foot.order.act()
        }
    }
}
