import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// Several lines of typed text, as high as they need between the two bounds. The page keeps the value: it gives `text`
// and listens to textEdited.
FieldBox {
    id: box
    required property string label       // read by screen readers; shown by what stands around the field
    property alias text: area.text
    property alias placeholderText: placeholder.text
    property int minLines: 3
    property int maxLines: 8
    property int maximumLength: 32767
    property real tabStop: 0             // with one the text is a table, whose rows don't wrap
    readonly property real lineHeight: area.contentHeight / area.lineCount
    signal textEdited()
    implicitWidth: 240
    implicitHeight: Math.ceil(Math.max(minLines, Math.min(maxLines, area.lineCount)) * lineHeight) + 14
    opacity: enabled ? 1 : 0.4
    focused: area.activeFocus
    hovered: area.hovered
    onActiveFocusChanged: if (activeFocus) area.forceActiveFocus()

    Flickable {
        anchors { fill: parent; topMargin: 1; bottomMargin: 2 }
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        T.ScrollBar.vertical: ScrollBar {}
        T.TextArea.flickable: T.TextArea {
            id: area
            property int before: 0           // the last change
            topPadding: 6
            bottomPadding: 5
            leftPadding: 10
            rightPadding: 10
            wrapMode: box.tabStop > 0 ? TextEdit.NoWrap : TextEdit.Wrap
            tabStopDistance: box.tabStop || 80
            textFormat: TextEdit.PlainText
            color: WinPalette.text
            selectionColor: WinPalette.accent
            selectedTextColor: WinPalette.onAccent
            selectByMouse: true
            font: Type.body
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
                id: placeholder
                x: 10
                y: 5
                width: area.width - 20
                visible: area.text === "" && area.preeditText === ""
                color: WinPalette.textSecondary
                Accessible.ignored: true
            }
        }
    }
}
