import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// Several lines of typed text, as high as `lines` of them. The page keeps the value: it gives `text` and listens to textEdited.
FieldFrame {
    id: box
    required property string label           // read by screen readers; shown by what stands around the field
    property alias text: area.text
    property string placeholderText
    property string clearLabel               // without one nothing clears it
    property int lines: 3
    property int maximumLength: 32767
    signal textEdited()
    implicitWidth: parent?.width ?? 0
    implicitHeight: lines * Type.lineHeight(area.font.pixelSize) + 26
    opacity: enabled ? 1 : 0.5
    focused: area.activeFocus
    invalid: false
    Flickable {
        anchors { fill: parent; margins: 2 }
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        T.ScrollBar.vertical: ScrollBar {}
        T.TextArea.flickable: T.TextArea {
            id: area
            property int before: 0           // the last change
            padding: 12
            rightPadding: box.clearLabel !== "" ? Size.target : 12
            topPadding: 11
            bottomPadding: 11
            wrapMode: TextEdit.Wrap
            textFormat: TextEdit.PlainText
            selectByMouse: true
            color: Colors.ink
            selectionColor: Colors.focus
            selectedTextColor: "white"
            font { family: Type.family; pixelSize: Type.strong.pixelSize; weight: Font.Medium }
            Accessible.name: box.label
            Keys.onTabPressed: nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason)
            Keys.onBacktabPressed: nextItemInFocusChain(false).forceActiveFocus(Qt.BacktabFocusReason)
            onTextChanged: {
                const over = Math.min(length - box.maximumLength, length - before)
                before = length
                if (!activeFocus)
                    return
                if (over > 0)                // what was stored longer stays
                    return remove(cursorPosition - over, cursorPosition)
                box.textEdited()
            }
            Label {
                x: 12
                y: 11
                width: parent.width - 12 - area.rightPadding
                visible: area.text === "" && area.preeditText === ""
                text: box.placeholderText
                font { family: Type.family; pixelSize: Type.strong.pixelSize }
                color: Colors.muted
                Accessible.ignored: true
            }
        }
    }
    IconButton {
        anchors { right: parent.right; top: parent.top }
        visible: box.clearLabel !== "" && area.text !== ""
        icon.name: Icons.close
        icon.width: 18
        ink: Colors.muted
        text: box.clearLabel
        focusPolicy: Qt.NoFocus              // the keyboard stays open
        onClicked: {
            area.clear()
            if (!area.activeFocus)           // else it has said so itself
                box.textEdited()
        }
    }
}
