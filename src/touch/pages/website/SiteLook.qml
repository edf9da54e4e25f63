pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Template, colour and cover. A tap saves.
SettingsCard {
    id: card
    required property SiteDesignController design
    readonly property var colours: design.colours
    title: "Look"
    help: "Your website looks finished even before you add dishes or photos. Guests see changes within a minute."
    FormField {
        label: "Template"
        ChipRow {
            margin: Space.page
            Repeater {
                model: card.design.templates
                LookChoice {
                    id: template
                    required property var modelData
                    width: 132
                    height: 76 + Type.lineHeight(Type.smallStrong.pixelSize) + 2 * Type.lineHeight(Type.hint.pixelSize)
                    chosen: modelData.value === card.design.look
                    text: modelData.text
                    onClicked: card.design.setLook(modelData.value)
                    Shade { x: 6; y: 6; width: parent.width - 12; height: 48; radius: 4; from: template.modelData.from; to: template.modelData.to }
                    Rectangle { x: 6; y: 36; width: parent.width - 12; height: 18; color: ({elegant: "#0f0f10", cafe: "#f7f1e8"})[template.modelData.value] ?? "white"; border.color: Colors.line }
                    Column {
                        id: names
                        x: 10
                        y: 60
                        width: parent.width - 20
                        Label { width: parent.width; text: template.text; font: Type.smallStrong; Accessible.ignored: true }
                        Caption { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: template.modelData.detail; font: Type.hint; Accessible.ignored: true }
                    }
                }
            }
        }
    }
    FormField {
        label: "Colour"
        Flow {
            width: parent.width
            spacing: 4
            Repeater {
                model: card.design.colours
                Swatch { required property string modelData; colour: modelData; chosen: modelData === card.design.colour; onClicked: card.design.setColour(modelData) }
            }
            Swatch {
                readonly property bool isOwn: !card.colours.includes(card.design.colour)
                text: "Your own colour"
                colour: isOwn ? card.design.colour : ""
                ink: card.design.ink
                chosen: isOwn
                icon.name: Icons.add
                onClicked: card.design.askColour()
            }
        }
    }
    FormField {
        label: "Cover"
        Flow {
            width: parent.width
            spacing: Space.small
            Repeater {
                model: card.design.covers
                LookChoice {
                    id: cover
                    required property var modelData
                    width: 96
                    height: 60
                    chosen: modelData.value === card.design.cover
                    text: modelData.text
                    onClicked: card.design.setCover(modelData.value)
                    Shade { x: 4; y: 4; width: parent.width - 8; height: parent.height - 8; radius: 5; from: cover.modelData.from; to: cover.modelData.to }
                    Label { x: 10; anchors { bottom: parent.bottom; bottomMargin: 9 } width: parent.width - 16; text: cover.text; font: Type.tag; color: "white"; Accessible.ignored: true }
                }
            }
        }
    }
    Row {
        spacing: Space.small
        Picture { width: 88; height: 50; anchors.verticalCenter: parent.verticalCenter; visible: url !== ""; url: card.design.coverPhoto }
        ActionTile { enabled: !card.design.uploading; icon.name: Icons.camera; text: card.design.coverPhoto === "" ? "Use my own photo" : "Change cover photo"; onClicked: card.design.pickCover() }
        IconButton { visible: card.design.coverPhoto !== ""; icon.name: Icons.bin; icon.width: 20; ink: Colors.alarm; text: "Remove cover photo"; onClicked: card.design.removeCover() }
    }
}
