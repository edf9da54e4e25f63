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
    readonly property real least: lines.implicitHeight + 24      // its marks may need a line of their own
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
        id: lines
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
            readonly property bool roomy: facts.implicitWidth + Space.small + end.width <= width        // for the marks beside the facts
            width: parent.width
            height: roomy || end.width === 0 ? facts.height : facts.height + 2 + end.height
            Caption {
                id: facts
                width: parent.width
                wrapMode: Text.Wrap
                maximumLineCount: 2
                text: Fit.parts(entry.detail)
                Accessible.ignored: true
            }
            Row {
                id: end
                x: parent.roomy ? parent.width - width : 0
                y: parent.roomy ? (parent.height - height) / 2 : parent.height - height
            }
        }
    }
    FocusRing { shown: entry.visualFocus; inside: true }
}
