import QtQuick
import Tillora.Windows

// A restaurant's whole logo, and its initials where there is none.
Item {
    id: logo
    required property string restaurantId
    required property string logoKey     // as the settings name it; empty: none
    required property string initials
    property int size: 80
    implicitWidth: size
    implicitHeight: size
    WinMonogram {
        anchors.centerIn: parent
        visible: picture.status !== Image.Ready
        size: logo.size
        text: logo.initials
    }
    Image {
        id: picture
        anchors.fill: parent
        fillMode: Image.PreserveAspectFit
        sourceSize.width: 2 * width
        source: source.url
        Accessible.role: Accessible.Graphic
        Accessible.name: "Logo"
        Accessible.ignored: status !== Image.Ready
    }
    LogoSource {
        id: source
        restaurantId: logo.restaurantId
        logoKey: logo.logoKey
    }
}
