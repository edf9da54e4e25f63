import QtQuick
import Tillora.Pages
import Tillora.Touch

// A restaurant's logo, or its initials.
Rectangle {
    id: avatar
    required property string restaurantId
    required property string logoKey         // as the settings name it; empty: none
    required property string initials
    property int size: 44
    width: size
    height: size
    radius: Size.radius
    color: picture.status === Image.Ready ? "white" : Colors.focus
    border.width: picture.status === Image.Ready ? 1 : 0
    border.color: Colors.line
    Label {
        anchors.centerIn: parent
        visible: picture.status !== Image.Ready
        text: avatar.initials
        font { family: Type.family; pixelSize: Math.round(0.36 * avatar.size); weight: Font.Bold }
        color: "white"
        Accessible.ignored: true
    }
    Image {
        id: picture
        anchors { fill: parent; margins: 2 }
        fillMode: Image.PreserveAspectFit
        sourceSize.width: 2 * avatar.size
        source: logo.url
    }
    LogoSource { id: logo; restaurantId: avatar.restaurantId; logoKey: avatar.logoKey }
}
