import QtQuick
import Tillora.Kit
import Tillora.Touch

// One order of a list: of what kind, what it is called, and at the right what it comes to.
Pressable {
    id: entry
    required property string name
    required property int kind
    required property string detail
    required property string amount
    property string brand
    property bool struck: false
    property bool waits: false           // to reach the cloud
    property bool leads: true
    property int lines: 1                // for the detail
    default property alias marks: end.data
    enabled: leads
    Accessible.name: `${name}, ${amount}`
    Accessible.description: waits ? `${detail}, not synced yet` : detail
    background: Rectangle {
        radius: Size.radius
        color: entry.down || entry.hovered ? Colors.fill : Colors.raised
        border.color: Colors.line
    }
    OrderBadge {
        id: badge
        x: 14
        anchors.verticalCenter: parent.verticalCenter
        type: entry.kind
        brand: entry.brand
        opacity: entry.struck ? 0.5 : 1
    }
    Column {
        anchors { left: badge.right; leftMargin: Space.medium; right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
        spacing: 2
        Item {                               // whatever stands below has no say in how much room the name gets
            width: parent.width
            height: sum.height
            Label {
                id: title
                width: Math.min(implicitWidth, sum.x - Space.small - (entry.waits ? 22 : 0))
                height: parent.height
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 11
                text: entry.name
                font: Type.strong
                Accessible.ignored: true
                Icon {
                    x: parent.width + 6
                    anchors.verticalCenter: parent.verticalCenter
                    visible: entry.waits
                    name: Icons.unsent
                    size: 16
                    color: Colors.amber
                }
            }
            Label {
                id: sum
                anchors.right: parent.right
                text: entry.amount
                font { family: Type.family; pixelSize: Type.strong.pixelSize; weight: Font.Bold; strikeout: entry.struck }
                color: entry.struck ? Colors.muted : Colors.ink
                Accessible.ignored: true
            }
        }
        Item {
            width: parent.width
            height: facts.height
            Caption {
                id: facts
                width: end.x - (end.width > 0 ? Space.small : 0)
                wrapMode: entry.lines > 1 ? Text.Wrap : Text.NoWrap
                maximumLineCount: entry.lines
                text: Fit.parts(entry.detail)
                Accessible.ignored: true
            }
            Row { id: end; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
        }
    }
    FocusRing { shown: entry.visualFocus; inside: true }
}
