import QtQuick
import Tillora.Windows

// A line of text; what people typed is never read as markup.
Text {
    textFormat: Text.PlainText
    font: Type.body
    color: WinPalette.text
    lineHeightMode: Text.FixedHeight
    lineHeight: Type.lineHeight(font.pixelSize)
    verticalAlignment: Text.AlignVCenter
    elide: Text.ElideRight
    Accessible.role: Accessible.StaticText
    Accessible.name: text
}
