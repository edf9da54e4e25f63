pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What expenses are for: which are offered, and the restaurant's own.
FocusScope {
    id: page
    required property string restaurantId
    property ExpenseCategoriesController spending: ExpenseCategoriesController { restaurantId: page.restaurantId }
    WinBoard {
        anchors.fill: parent
        focus: true
        maximumWidth: 720                // the action stands above the switches
        title: "Expense categories"
        subtitle: "Hidden categories are not offered for new expenses. Old expenses keep their category."
        actions: Button { main: true; icon.name: Icons.add; text: "Add category"; onClicked: page.spending.add() }
        RowsCard {
            Repeater {
                model: page.spending.rows
                RecordRow {
                    id: row
                    required property string categoryId
                    required property string name
                    required property string iconName
                    required property bool own
                    required property bool shown
                    implicitHeight: 44
                    opacity: shown ? 1 : 0.6
                    hoverEnabled: own
                    focusPolicy: own ? Qt.StrongFocus : Qt.NoFocus
                    title: name
                    badge: own ? "Yours" : ""
                    lead: WinThumb { size: 32; tone: Tint.Neutral; icon: row.iconName }
                    trailing: [
                        IconButton { visible: row.own; icon.name: Icons.edit; text: "Rename category"; onClicked: page.spending.rename(row.categoryId) },
                        Item { width: Space.medium; height: 1 },
                        Switch { anchors.verticalCenter: parent?.verticalCenter; quiet: true; label: `${row.name} shown`; value: row.shown; onChanged: on => page.spending.show(row.categoryId, on) }
                    ]
                    onClicked: page.spending.rename(categoryId)
                }
            }
        }
    }
}
