import QtQuick
import Tillora.Kit
import Tillora.Windows

// Dishes of an offer; a click chooses others.
Item {
    id: row
    required property string label
    required property string dishes
    property string empty: "Choose"
    property string field
    readonly property FormField at: FormField { control: button; name: row.field }
    signal clicked()
    width: parent?.width ?? 0
    implicitHeight: button.height
    Label {
        id: name
        anchors.verticalCenter: parent.verticalCenter
        text: row.label
        Accessible.ignored: true
    }
    Button {
        id: button
        anchors.right: parent.right
        width: Math.min(implicitWidth, parent.width - name.width - Space.medium)
        text: row.dishes || row.empty
        Accessible.name: `${row.label}: ${text}`
        onClicked: row.clicked()
    }
}
