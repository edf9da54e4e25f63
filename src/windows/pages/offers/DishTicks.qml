import QtQuick
import Tillora.Kit
import Tillora.Windows

// The dishes of a menu by category, each to be ticked.
EntryList {
    required property DishesQuestion question
    model: question.dishes
    section.property: "category"
    section.delegate: WinGroupHeading {
        title: section // qmllint disable unqualified
        inset: Space.medium
    }
    delegate: CheckRow {
        required property string name
        required property bool ticked
        required property int index
        text: name
        value: ticked
        onChanged: (ListView.view as DishTicks).question.toggle(index)
    }
}
