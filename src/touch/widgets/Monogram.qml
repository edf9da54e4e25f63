import QtQuick
import Tillora.Touch

// The initials of somebody, or of a restaurant, where there is no picture.
Rectangle {
    id: monogram
    required property string text
    property int size: 40
    property bool person: false              // people are round, places are square
    width: size
    height: size
    radius: person ? size / 2 : Size.radius
    color: person ? Colors.fill : Colors.brandSoft
    Label {
        anchors.centerIn: parent
        text: monogram.text
        font { family: Type.family; pixelSize: Math.round(0.36 * monogram.size); weight: Font.Bold }
        color: monogram.person ? Colors.inkSoft : Colors.brandInk
        Accessible.ignored: true
    }
}
