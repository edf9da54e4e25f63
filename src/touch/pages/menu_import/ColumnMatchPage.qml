pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Somebody says which column of a table is which.
Page {
    id: page
    required property var table
    required property var chosen             // columns => …
    title: "Match your columns"
    tinted: true
    ColumnMatchController { id: match; table: page.table }
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 720, Space.large)
        above: Space.large
        below: Space.large
        spacing: Space.medium
        Label { width: parent.width; wrapMode: Text.Wrap; text: match.intro; color: Colors.inkSoft }
        Box {
            SwitchRow { text: "The first row is headings"; value: match.hasHeader; onChanged: value => match.hasHeader = value }
        }
        Box {
            Repeater {
                model: match.columns
                PickRow {
                    required property var modelData
                    required property int index
                    text: modelData.title
                    help: modelData.sample
                    options: match.fields
                    selected: modelData.field
                    onChanged: value => match.choose(index, value)
                }
            }
        }
        Notice {
            visible: text !== ""
            iconName: Icons.warning
            text: match.missing
        }
    }
    ActionBar {
        id: foot
        Button {
            width: parent.width
            main: true
            enabled: match.missing === ""
            text: match.readLabel
            onClicked: {
                const chosen = page.chosen, columns = match.map()
                Navigation.pop()
                chosen(columns)
            }
        }
    }
}
