import QtQuick

// The product's mark.
Image {
    required property int size
    width: size
    height: size
    source: "qrc:/brand/tillora.svg"
    sourceSize { width: size; height: size }
}
