pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The categories of the menu.
Column {
    id: list
    required property MenuController menu
    signal opened(string categoryId)
    width: parent?.width ?? 0
    RowsCard {
        visible: list.menu.hasCategories
        Repeater {
            model: list.menu.categories
            RecordRow {
                id: category
                required property string categoryId
                required property string name
                required property string photo
                required property string summary
                title: name
                detail: summary
                opens: list.menu.canEdit
                onClicked: if (list.menu.canEdit) list.opened(categoryId)
                lead: WinThumb { size: 40; url: category.photo; icon: Icons.folder; tone: Tint.Neutral }
            }
        }
    }
    WinEmpty {
        width: parent.width
        visible: list.menu.ready && !list.menu.hasCategories
        framed: true
        icon: Icons.folder
        title: "No categories yet"
        message: "Group dishes into categories like Starters, Mains or Drinks. Each category sends its KOTs to a station."
        action: list.menu.canEdit ? "New category" : ""
        onActed: list.opened("")
    }
}
