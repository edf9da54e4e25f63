pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Who brings it: the nearest first. One tap gives it to them.
Sheet {
    id: sheet
    required property RiderChoiceForm form
    title: form.title
    padded: false
    component Way: Entry {
        id: way
        property string initials
        property string symbol
        leads: false
        start: Monogram {
            person: true
            text: way.initials
            Icon { anchors.centerIn: parent; visible: name !== ""; name: way.symbol; color: Colors.inkSoft }
        }
    }
    Label {
        x: Space.page
        width: parent.width - 2 * x
        visible: riders.count === 0
        bottomPadding: Space.medium
        wrapMode: Text.Wrap
        text: "No rider is on duty. Riders go on duty in their app."
        font: Type.smallText
        color: Colors.muted
    }
    Repeater {
        id: riders
        model: sheet.form.riders
        Way {
            required property var modelData
            initials: modelData.initials
            text: modelData.text
            detail: modelData.detail
            onClicked: sheet.form.choose(modelData.value)
        }
    }
    Way {
        visible: sheet.form.me.text !== undefined
        symbol: Icons.customer
        text: sheet.form.me.text ?? ""
        detail: sheet.form.me.detail ?? ""
        ruled: sheet.form.mayWait
        onClicked: sheet.form.choose(sheet.form.me.value)
    }
    Way { visible: sheet.form.mayWait; symbol: Icons.clock; text: "Assign later"; detail: "It waits on the Own delivery board"; ruled: false; onClicked: sheet.form.choose("") }
}
