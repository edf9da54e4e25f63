import QtQuick
import Tillora.Kit
import Tillora.Touch

// In place of the reports, for who may not see them.
Item {
    required property var home
    Column {
        anchors.centerIn: parent
        width: Math.min(parent.width - 48, 400)
        spacing: Space.small
        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            name: Icons.reports
            size: 40
            color: Colors.muted
        }
        EvenText {
            text: "Reports are for the owner and managers"
            font: Type.section
        }
        EvenText {
            text: "Ask the owner if you need to see sales."
            font: Type.smallText
            color: Colors.muted
        }
    }
}
