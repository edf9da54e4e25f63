pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks where something is on the map.
Sheet {
    id: dialog
    required property PlaceForm form
    title: form.title
    full: true
    confirmLabel: "Use this spot"
    canConfirm: form.hasPin
    onConfirmed: form.confirm()
    Column {
        width: parent.width
        spacing: Space.large
        Column {
            width: parent.width
            spacing: Space.small
            SectionLabel { text: "Search" }
            TextField {
                width: parent.width
                focus: true
                label: "Search an address or place"
                placeholderText: label
                icon: Icons.search
                clearLabel: "Clear"
                text: dialog.form.search
                onTextEdited: dialog.form.search = text
                onAccepted: dialog.form.searchNow()
            }
            Caption { visible: dialog.form.searching; text: "Searching…" }
            Label {
                width: parent.width
                visible: text !== ""
                wrapMode: Text.Wrap
                text: dialog.form.message
                font: Type.small
                color: Colors.muted
            }
            Box {
                visible: dialog.form.message === "" && hits.count > 0
                Repeater {
                    id: hits
                    model: dialog.form.hits
                    Entry {
                        required property var modelData
                        enabled: !dialog.form.searching
                        iconName: Icons.place
                        text: modelData.title
                        detail: modelData.detail
                        leads: false
                        ruled: false
                        onClicked: dialog.form.pick(modelData.id)
                    }
                }
            }
        }
        FormField {
            label: "Or paste a Google Maps link or lat, lng"
            error: dialog.form.problem
            Row {
                width: parent.width
                spacing: Space.small
                TextField {
                    width: parent.width - paste.width - parent.spacing
                    label: "Link or coordinates"
                    placeholderText: "12.97, 77.59"
                    icon: Icons.link
                    inputMethodHints: Qt.ImhUrlCharactersOnly
                    text: dialog.form.pasted
                    invalid: dialog.form.problem !== ""
                    onTextEdited: dialog.form.pasted = text
                }
                Button { id: paste; text: "Paste"; onClicked: dialog.form.paste() }
            }
        }
        MapBox { visible: dialog.form.hasPin; onOpenWanted: dialog.form.openMap() }
        Rectangle {
            width: parent.width
            height: pin.height + 32
            radius: Size.radius
            color: dialog.form.hasPin ? Colors.brandSoft : Colors.fill
            Column {
                id: pin
                x: Space.large
                y: Space.large
                width: parent.width - 2 * x
                spacing: Space.tiny
                Label {
                    width: parent.width
                    wrapMode: Text.Wrap
                    text: dialog.form.pin || "Search or paste a link to set the pin. No link? Send the customer a location request from their page."
                    font: dialog.form.hasPin ? Type.strong : Type.smallText
                    color: dialog.form.hasPin ? Colors.brandInk : Colors.muted
                }
                Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: dialog.form.address }
            }
        }
    }
}
