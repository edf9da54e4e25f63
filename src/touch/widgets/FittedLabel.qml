import QtQuick
import Tillora.Touch

// One line that gets smaller where it is too long, and stays in the middle of its place.
Label {
    height: Type.lineHeight(font.pixelSize)
    fontSizeMode: Text.HorizontalFit
    minimumPixelSize: 11
    lineHeightMode: Text.ProportionalHeight
    lineHeight: 1
}
