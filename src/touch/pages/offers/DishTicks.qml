import QtQuick
import Tillora.Kit
import Tillora.Touch

// The dishes of a menu by category, each to be ticked.
ListView {
    required property DishesQuestion question
    clip: true
    model: question.dishes
    bottomMargin: Space.large
    boundsBehavior: Flickable.DragOverBounds
    flickableDirection: Flickable.VerticalFlick
    section.property: "category"
    section.delegate: Caption {
        leftPadding: Space.page
        topPadding: Space.large
        bottomPadding: Space.tiny
        text: section // qmllint disable unqualified
    }
    delegate: Entry {
        id: row
        required property string name
        required property bool ticked
        required property int index
        x: Space.tiny                        // below the sheet's title
        width: (ListView.view?.width ?? 0) - 2 * x
        text: name
        leads: false
        Accessible.role: Accessible.CheckBox
        Accessible.checked: ticked
        onClicked: (ListView.view as DishTicks).question.toggle(index)
        TickMark { anchors.verticalCenter: parent?.verticalCenter; ticked: row.ticked }
    }
}
