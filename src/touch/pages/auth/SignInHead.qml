import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What Tillora is for.
Rectangle {
    id: head
    required property SignInController controller
    required property real side              // its margins
    readonly property bool low: Window.height < 700
    readonly property real least: words.height + (low ? 44 : 64)
    color: Colors.band
    HeroWavesPattern { color: Colors.accent; anchors.bottomMargin: -24 }
    Rising {
        x: head.side
        y: head.low ? 12 : 24
        width: parent.width - 2 * x
        duration: 380
        Item {
            width: parent.width
            height: Size.target
            Brand { anchors.verticalCenter: parent.verticalCenter; size: 32; ink: "white" }
            IconButton {
                anchors { right: parent.right; rightMargin: -11 }
                icon.name: Icons.help
                text: "Help and support"
                ink: "white"
                onClicked: head.controller.contactSupport()
            }
        }
    }
    Rising {
        id: words
        x: head.side
        anchors { bottom: parent.bottom; bottomMargin: head.low ? 20 : 32 }
        width: parent.width - 2 * x
        after: 80
        duration: 380
        topPadding: Size.target
        spacing: head.low ? 8 : 12
        Text {
            width: parent.width
            text: `Run the counter,<br><font color="${Colors.accent}">not the paperwork.</font>`
            textFormat: Text.StyledText
            wrapMode: Text.Wrap
            font { family: Type.family; pixelSize: Math.min((head.low ? 32 : 40) * Type.scale, width / 8.8); weight: Font.Bold; letterSpacing: -1.2 }
            lineHeight: 1.06
            color: "white"
            Accessible.role: Accessible.Heading
            Accessible.name: "Run the counter, not the paperwork."
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: Fit.parts((head.controller.inIndia ? "GST bills" : "Bills") + " · Kitchen tickets · Tables · Expenses")
            font: Type.text
            color: "#c9dbd1"
        }
    }
}
