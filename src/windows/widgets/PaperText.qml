import QtQuick

// A line of a Paper, in the middle.
Text {
    property bool large: false
    property bool bold: large
    property bool faint: false           // not filled in yet
    width: parent?.width ?? 0
    horizontalAlignment: Text.AlignHCenter
    textFormat: Text.PlainText
    elide: Text.ElideRight
    lineHeight: 1.2
    color: faint ? "#8a8a8a" : "#1a1a1a"
    font { family: "Monospace"; pixelSize: large ? 14 : 12; bold: bold }
    Accessible.role: Accessible.StaticText
    Accessible.name: text
}
