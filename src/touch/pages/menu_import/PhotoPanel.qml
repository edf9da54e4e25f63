pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// The quickest way to bring a menu in: photos of it.
Rectangle {
    id: panel
    property int margin: Space.page
    readonly property bool tall: height > 620
    readonly property color bright: Qt.tint(Colors.focus, Qt.alpha("white", 0.35))
    signal photosWanted()
    implicitHeight: all.height + Space.page
    color: Colors.band
    Column {
        id: all
        width: parent.width
        Item {
            width: parent.width
            height: Size.bar
            IconButton {
                id: back
                x: Math.max(Space.tiny, panel.margin - 12)
                anchors.verticalCenter: parent.verticalCenter
                icon.name: Icons.back
                ink: "white"
                text: "Back"
                onClicked: Routes.goBack()
            }
            Label {
                anchors { left: back.right; leftMargin: Space.tiny; verticalCenter: parent.verticalCenter }
                text: "Import menu"
                font: Type.title
                color: "white"
                Accessible.role: Accessible.Heading
            }
        }
        Column {
            x: panel.margin
            width: parent.width - 2 * x
            topPadding: Space.small
            spacing: Space.medium
            Column {
                width: parent.width
                Label { width: parent.width; text: "Photo your menu."; font: Type.page; color: "white" }
                Label { width: parent.width; text: "We type it in."; font: Type.page; color: panel.bright }
            }
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                text: "Items, prices, sizes and veg marks, read from each page. You check everything before it's added."
                font: Type.text
                color: Qt.alpha("white", 0.75)
            }
            Item {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 1.5 * paper.width
                height: paper.height + 28
                visible: !Keyboard.height
                Accessible.ignored: true
                PaperMenu {
                    id: paper
                    anchors.centerIn: parent
                    width: panel.tall ? 168 : 92
                    height: 1.3 * width
                    rotation: -3
                }
                Repeater {                                // the corners that a camera shows
                    model: 4
                    Item {
                        id: corner
                        required property int index
                        readonly property bool after: index % 2 === 1
                        readonly property bool low: index > 1
                        x: after ? parent.width - width : 0
                        y: low ? parent.height - height : 0
                        width: 18
                        height: 18
                        Rectangle { y: corner.low ? 15 : 0; width: 18; height: 3; radius: 1; color: panel.bright }
                        Rectangle { x: corner.after ? 15 : 0; width: 3; height: 18; radius: 1; color: panel.bright }
                    }
                }
            }
            Button {
                width: parent.width
                main: true
                icon.name: Icons.camera
                text: "Choose photos"
                onClicked: panel.photosWanted()
            }
            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                text: "Up to 6 pages · good light · one page per photo"
                font: Type.caption
                color: Qt.alpha("white", 0.75)
            }
        }
    }
}
