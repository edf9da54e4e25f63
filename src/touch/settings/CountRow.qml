import QtQuick
import Tillora.Kit
import Tillora.Pages as Pages
import Tillora.Touch

// A small whole number with one less and one more, such as how many copies are printed. The page keeps it.
Item {
    id: row
    required property string text
    property string help
    property string field                    // of the form
    property int value: at.value ?? 0
    readonly property Pages.FormField at: Pages.FormField { control: row; name: row.field }
    property int least: 0
    property int most: 99
    property string less: "Fewer"
    property string more: "More"
    signal changed(int value)
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(60, words.height + 24)

    function take(value: int): void {
        at.set(value)
        changed(value)
    }

    Column {
        id: words
        anchors { left: parent.left; leftMargin: Space.large; right: stepper.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; wrapMode: Text.Wrap; text: row.text }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: row.help }
    }
    Stepper {
        id: stepper
        anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        label: row.text
        text: row.value
        canLess: row.value > row.least       // also from a value that was outside the bounds
        canMore: row.value < row.most
        less: row.less
        more: row.more
        onLessWanted: row.take(row.value - 1)
        onMoreWanted: row.take(row.value + 1)
    }
}
