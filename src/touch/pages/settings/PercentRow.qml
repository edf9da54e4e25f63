import QtQuick
import Tillora.Kit
import Tillora.Pages as Pages
import Tillora.Touch

// A percentage that can be typed, or moved in steps.
Item {
    id: row
    required property string field
    required property string text
    required property string detail
    required property int step
    required property Pages.PlatformForm form
    property string prefix
    readonly property Pages.FormField at: Pages.FormField { control: row; name: row.field }
    width: parent?.width ?? 0
    height: Math.max(68, words.height + 24)
    Column {
        id: words
        anchors { left: parent.left; leftMargin: Space.large; right: less.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; wrapMode: Text.Wrap; text: row.text; font: Type.strong }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: row.detail }
    }
    IconButton {
        id: less
        anchors { right: number.left; verticalCenter: parent.verticalCenter }
        icon.name: Icons.minus
        icon.width: 18
        ink: Colors.brand
        text: "Less"
        Accessible.name: `Less, ${row.text}`
        onClicked: row.form.step(row.field, -row.step)
    }
    TextField {
        id: number
        anchors { right: more.left; verticalCenter: parent.verticalCenter }
        width: Math.round(84 * Type.scale)
        label: row.text
        text: row.at.text
        placeholderText: "0"
        prefix: row.prefix
        suffix: "%"
        inputMethodHints: Qt.ImhFormattedNumbersOnly
        validator: NumberRule { digits: 3 }
        onTextEdited: row.at.set(text)
    }
    IconButton {
        id: more
        anchors { right: parent.right; rightMargin: Space.tiny; verticalCenter: parent.verticalCenter }
        icon.name: Icons.add
        icon.width: 18
        ink: Colors.brand
        text: "More"
        Accessible.name: `More, ${row.text}`
        onClicked: row.form.step(row.field, row.step)
    }
}
