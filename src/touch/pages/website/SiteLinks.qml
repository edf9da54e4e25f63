pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Where else guests find the place.
FormScope {
    id: scope
    required property SiteLinksForm links
    form: links
    width: parent?.width ?? 0
    implicitHeight: card.height
    SettingsCard {
        id: card
        title: "Links"
        help: "Shown as buttons on your website."
        FormText { field: "chat"; label: "WhatsApp number"; maximumLength: 16; hints: Qt.ImhDialableCharactersOnly; placeholderText: "98765 43210" }
        Repeater {
            model: scope.links.kinds
            FormText {
                required property var modelData
                label: modelData.text
                text: scope.links.draft.pages[modelData.value] ?? ""
                placeholderText: modelData.hint
                hints: Qt.ImhUrlCharactersOnly
                onChanged: text => scope.links.setPage(modelData.value, text)
            }
        }
        FormField {
            field: "links"
            label: "Your own links"
            help: "Book a table, party orders, a feedback form: anything with a web address."
            Column {
                width: parent.width
                spacing: Space.small
                Repeater {
                    model: scope.links.draft.links.length
                    Item {
                        id: link
                        required property int index
                        readonly property var now: scope.links.draft.links[index] ?? {name: "", address: ""}
                        width: parent?.width ?? 0
                        height: name.height + Space.tiny + address.height
                        TextField { id: name; width: parent.width - Size.target; label: "Name"; placeholderText: "Name"; maximumLength: 40; text: link.now.name; onTextEdited: scope.links.setLink(link.index, "name", text) }
                        TextField { id: address; y: name.height + Space.tiny; width: name.width; label: "Address"; placeholderText: "https://example.com/book"; inputMethodHints: Qt.ImhUrlCharactersOnly; text: link.now.address; onTextEdited: scope.links.setLink(link.index, "address", text) }
                        IconButton { anchors { right: parent.right; verticalCenter: name.verticalCenter } icon.name: Icons.bin; icon.width: 20; ink: Colors.alarm; text: "Remove link"; Accessible.name: `${text} ${link.now.name}`.trim(); onClicked: scope.links.removeLink(link.index) }
                    }
                }
            }
        }
        ActionTile { visible: scope.links.hasRoom; icon.name: Icons.add; text: "Add link"; onClicked: scope.links.addLink() }
        Button { width: parent.width; main: true; enabled: !scope.links.saving; text: "Save links"; onClicked: scope.links.save() }
    }
}
