pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Why there are no dishes, and how better photos are taken.
Column {
    id: view
    required property MenuScanController scan
    readonly property bool closed: scan.stage === MenuScanController.Closed
    readonly property var icons: ({"busy": Icons.late, "not-menu": Icons.document, "too-long": Icons.list})
    width: parent?.width ?? 0
    spacing: Space.medium
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 64
        height: 64
        radius: Size.radius
        color: view.closed ? Colors.brandSoft : Colors.dangerSoft
        Icon { anchors.centerIn: parent; name: view.closed ? Icons.check : view.icons[view.scan.reason] ?? Icons.warning; size: 30; color: view.closed ? Colors.brand : Colors.danger }
    }
    EvenText { text: view.scan.title; font: Type.sheet; Accessible.role: Accessible.Heading }
    EvenText { text: view.scan.detail; color: Colors.inkSoft }
    Repeater {
        model: view.scan.photoNotes
        Remark { required property string modelData; iconName: Icons.camera; text: modelData; ink: Colors.warning }
    }
    Card {
        visible: view.scan.retakeHelps
        title: "For a clear photo"
        Column {
            width: parent.width
            spacing: Space.small
            Repeater {
                model: ["Good light, no shadow of the phone on the page", "The whole page in the photo, held straight above it", "Hold still and tap the screen to focus", "One page per photo, up to 6 pages"]
                Remark { required property string modelData; iconName: Icons.check; text: modelData; ink: Colors.inkSoft }
            }
        }
    }
}
