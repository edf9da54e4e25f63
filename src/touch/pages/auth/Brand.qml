import QtQuick
import Tillora.Touch

// Our mark beside our name.
Row {
    id: brand
    property int size: 26
    property color ink: Colors.ink
    spacing: size / 3
    Accessible.role: Accessible.Graphic
    Accessible.name: "Tillora"
    Logo { size: brand.size }
    Label {
        height: brand.size
        text: "Tillora"
        font { family: Type.family; pixelSize: Math.round(brand.size * 0.78); weight: Font.Bold; letterSpacing: -0.5 }
        color: brand.ink
        Accessible.ignored: true
    }
}
