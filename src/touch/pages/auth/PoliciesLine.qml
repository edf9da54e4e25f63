import QtQuick
import Tillora.Touch

// What somebody agrees to by going on; a tap shows it.
Pressable {
    id: line
    width: parent?.width ?? 0
    height: Math.max(Size.target, words.height + 16)
    text: "By continuing you agree to the Tillora Policies."
    onClicked: policies.open()
    Text {
        id: words
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        textFormat: Text.StyledText
        text: "By continuing you agree to the Tillora <u>Policies</u>."
        font: Type.caption
        color: Colors.muted
        Accessible.ignored: true
    }
    FocusRing { shown: line.visualFocus }
    PoliciesSheet { id: policies }
}
