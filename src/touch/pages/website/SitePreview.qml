import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The top of the guests' website, as they will see it.
Rectangle {
    id: preview
    required property SiteDesignController design
    readonly property string look: design.look
    readonly property bool isCentred: look === "elegant"
    readonly property bool isOver: look === "bold"
    readonly property bool isRound: look === "elegant" || look === "cafe"
    readonly property int coverHeight: look === "minimal" ? 40 : isOver ? 116 : 84
    readonly property int inset: look === "cafe" ? 10 : 1
    readonly property color ink: look === "elegant" ? "#f3efe7" : isOver ? "white" : "#16201a"
    readonly property var covers: design.covers
    readonly property var shade: covers.find(one => one.value === design.cover) ?? covers[0]
    implicitHeight: 190
    radius: 10
    color: ({elegant: "#0f0f10", cafe: "#f7f1e8"})[look] ?? "#f4f7f5"
    border.color: Colors.line
    clip: true
    Shade { id: cover; x: preview.inset; y: preview.inset; width: parent.width - 2 * x; height: preview.coverHeight; radius: 9; from: preview.shade.from; to: preview.shade.to }
    Picture { anchors.fill: cover; radius: 9; url: preview.design.coverPhoto; fillMode: Image.PreserveAspectCrop }
    Rectangle {
        id: logo
        x: preview.isCentred ? (parent.width - width) / 2 : 16
        y: preview.isOver ? 52 : preview.coverHeight - 26
        width: 52
        height: 52
        radius: preview.isRound ? 26 : 12
        color: sign.status === Image.Ready ? "white" : preview.design.colour
        border { width: 3; color: "white" }
        Label { anchors.centerIn: parent; visible: sign.status !== Image.Ready; text: preview.design.initials; font: Type.title; color: preview.design.ink }
        Image { id: sign; anchors { fill: parent; margins: 5 } fillMode: Image.PreserveAspectFit; sourceSize.width: 104; source: source.url }
        LogoSource { id: source; restaurantId: preview.design.restaurantId; logoKey: preview.design.logoKey }
    }
    Column {
        x: preview.isCentred ? 16 : 78
        y: preview.isCentred ? logo.y + 54 : preview.isOver ? 56 : preview.coverHeight + 2
        width: parent.width - x - 16
        Label { width: parent.width; horizontalAlignment: preview.isCentred ? Text.AlignHCenter : Text.AlignLeft; text: preview.design.name; font { family: Type.family; pixelSize: Type.section.pixelSize; weight: preview.isCentred ? Font.Light : Font.Black } color: preview.ink }
        Label { width: parent.width; horizontalAlignment: preview.isCentred ? Text.AlignHCenter : Text.AlignLeft; text: preview.design.tagline || "Your tagline here"; font: Type.caption; color: preview.ink; opacity: 0.75 }
    }
    Rectangle {
        x: preview.isCentred ? (parent.width - width) / 2 : 16
        anchors { bottom: parent.bottom; bottomMargin: 8 }
        width: words.implicitWidth + 28
        height: 30
        radius: preview.isOver || preview.look === "cafe" ? 15 : 6
        color: preview.design.colour
        Label { id: words; anchors.centerIn: parent; text: "View menu"; font: Type.smallStrong; color: preview.design.ink }
    }
}
