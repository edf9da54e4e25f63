import QtQuick
import Tillora.Kit
import Tillora.Windows

// The head of a page: its title, and its actions at the right or, where they don't fit, below.
Item {
    id: header
    required property string title
    property string subtitle
    default property alias actions: bar.data
    readonly property real wanted: {
        let width = -bar.spacing
        for (let i = 0; i < bar.children.length; ++i)
            width += bar.children[i].visible ? bar.children[i].implicitWidth + bar.spacing : 0
        return Math.max(0, width)
    }
    readonly property bool beside: width >= Math.max(160, name.implicitWidth) + Space.medium + wanted
    implicitWidth: 240
    implicitHeight: beside ? Math.max(titles.height, bar.height) : titles.height + (wanted > 0 ? Space.medium + bar.height : 0)
    Column {
        id: titles
        width: header.beside ? header.width - header.wanted - Space.medium : header.width
        Label {
            id: name
            width: parent.width
            text: header.title
            font: Type.figure
            Accessible.role: Accessible.Heading
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: header.subtitle
            color: WinPalette.textSecondary
        }
    }
    Flow {
        id: bar
        x: header.beside ? header.width - width : 0
        y: header.height - height
        width: header.beside ? header.wanted : header.width
        spacing: Space.small
    }
}
