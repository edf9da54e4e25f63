import QtQuick

// A symbol from Icons in any colour. Drawn for its size, so it is crisp.
Image {
    id: icon
    required property string name
    required property color color
    property int size: 16
    property bool filled: false
    width: size
    height: size
    sourceSize.width: size
    sourceSize.height: size
    source: name === "" ? "" : `image://icon/${name}/${filled ? "filled" : "regular"}/${size}/${String(color).slice(1)}`
}
