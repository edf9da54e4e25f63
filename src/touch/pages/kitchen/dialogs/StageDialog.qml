pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Moves a dish to any stage.
Sheet {
    id: dialog
    required property StageForm form
    title: form.name
    subtitle: "Move this item to"
    Column {
        width: parent.width
        spacing: Space.small
        Repeater {
            model: ["New", "Cooking", "Ready", "Served"]
            OptionCard {
                required property string modelData
                required property int index
                exclusive: true
                chosen: index === dialog.form.now
                iconName: [Icons.fresh, Icons.cooking, Icons.ready, Icons.served][index]
                text: modelData
                onClicked: dialog.form.choose(index)
            }
        }
    }
}
