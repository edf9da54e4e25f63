pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What expenses are for: which are offered, and the restaurant's own.
Page {
    id: page
    required property string restaurantId
    property ExpenseCategoriesController spending: ExpenseCategoriesController { restaurantId: page.restaurantId }
    title: "Expense categories"
    tinted: true
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "Hidden categories are not offered for new expenses. Old expenses keep their category." }
        Box {
            Repeater {
                model: page.spending.rows
                Entry {
                    id: entry
                    required property string categoryId
                    required property string name
                    required property bool own
                    required property bool shown
                    required iconName
                    text: name
                    tag: own ? "Yours" : ""
                    dimmed: !shown
                    leads: false
                    ruled: false
                    onClicked: page.spending.rename(categoryId)
                    Switch { label: `${entry.name} shown`; value: entry.shown; onChanged: on => page.spending.show(entry.categoryId, on) }
                }
            }
        }
    }
    ActionBar {
        id: foot
        Button { width: parent.width; main: true; icon.name: Icons.add; text: "Add category"; onClicked: page.spending.add() }
    }
}
