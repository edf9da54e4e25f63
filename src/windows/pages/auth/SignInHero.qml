pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// What Tillora is for, beside the ways to sign in. Its colours are its own.
Rectangle {
    id: hero
    radius: 8
    color: Theme.dark ? "#0b1f14" : "#0e2a1b"
    clip: true
    component Line: Label { color: "#ccffffff" }
    component Pill: Rectangle {
        property alias icon: content.icon
        property alias text: content.label
        implicitWidth: content.implicitWidth + 2 * Space.medium
        implicitHeight: Space.control
        radius: height / 2
        color: "#14ffffff"
        WinIconLabel {
            id: content
            anchors.centerIn: parent
            color: "white"
        }
    }
    Repeater {
        model: [260, 380, 500, 620]
        Rectangle {
            required property int modelData
            x: hero.width + 100 - modelData
            y: 120 - modelData
            width: 2 * modelData
            height: width
            radius: modelData
            color: "transparent"
            border.color: "#14ffffff"
        }
    }
    Row {
        x: 40
        y: 40
        spacing: Space.medium
        Image {
            source: "qrc:/brand/tillora.svg"
            sourceSize { width: 36; height: 36 }
        }
        Label {
            anchors.verticalCenter: parent.verticalCenter
            text: "Tillora"
            font: Type.title
            color: "white"
        }
    }
    Column {
        anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter; margins: 40 }
        spacing: Space.page
        Text {
            width: parent.width
            text: 'Run the counter, <font color="#4cc38a">not the paperwork.</font>'
            textFormat: Text.StyledText
            wrapMode: Text.Wrap
            font { family: Type.family; pixelSize: 40; weight: Font.DemiBold; letterSpacing: -0.4 }
            color: "white"
            Accessible.role: Accessible.Heading
            Accessible.name: "Run the counter, not the paperwork."
        }
        Line {
            width: parent.width
            wrapMode: Text.Wrap
            text: "GST bills · Kitchen tickets · Tables · Expenses"
        }
        Flow {
            width: parent.width
            spacing: Space.small
            Pill { icon: Icons.network; text: "Keeps billing over Wi-Fi when the internet drops" }
            Pill { icon: Icons.printer; text: "Prints on this PC's printers" }
        }
    }
    Line {
        anchors { left: parent.left; bottom: parent.bottom; margins: 40 }
        font: Type.caption
        text: `© ${new Date().getFullYear()} Tillora`
    }
}
