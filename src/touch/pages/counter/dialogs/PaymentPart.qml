import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What one account takes of a payment in parts.
Item {
    id: part
    required property var modelData          // id, icon, label
    required property PaymentForm form
    width: parent?.width ?? 0
    height: amount.height
    Icon { id: picture; anchors.verticalCenter: parent.verticalCenter; name: part.modelData.icon; color: Colors.inkSoft }
    Label {
        anchors { left: picture.right; leftMargin: 10; right: rest.left; rightMargin: Space.tiny; verticalCenter: parent.verticalCenter }
        wrapMode: Text.Wrap
        maximumLineCount: 2
        text: part.modelData.label
        font: Type.small
    }
    TextButton {
        id: rest
        anchors { right: amount.left; verticalCenter: parent.verticalCenter }
        width: visible ? implicitWidth : 0
        visible: part.form.left > 0
        horizontalPadding: Space.small
        text: "Rest here"
        Accessible.name: `Rest here, ${part.modelData.label}`
        onClicked: part.form.putRestOn(part.modelData.id)
    }
    TextField {
        id: amount
        anchors.right: parent.right
        width: Math.round((part.width < 360 ? 100 : 124) * Type.scale)
        label: part.modelData.label
        prefix: part.form.symbol
        horizontalAlignment: TextInput.AlignRight
        inputMethodHints: Qt.ImhFormattedNumbersOnly
        validator: NumberRule {}
        text: part.form.parts[part.modelData.id] ?? ""
        onTextEdited: part.form.setPart(part.modelData.id, text)
    }
}
