pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Where guests find the menu, and the name that this address is made of.
CardSurface {
    id: card
    required property WebsiteController site
    readonly property bool isNamed: site.name !== ""
    width: parent?.width ?? 0
    radius: 6
    implicitHeight: rows.height
    Column {
        id: rows
        width: parent.width
        Item {
            width: parent.width
            height: 76
            WinThumb { id: sign; x: Space.large; anchors.verticalCenter: parent.verticalCenter; size: 44; icon: Icons.qr; tone: card.isNamed ? Tint.Success : Tint.Neutral }
            Column {
                anchors { left: sign.right; leftMargin: Space.large; right: copy.visible ? copy.left : parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
                Row {
                    width: parent.width
                    spacing: Space.small
                    Label { width: Math.min(implicitWidth, parent.width - (state.visible ? state.width + parent.spacing : 0)); text: card.isNamed ? card.site.address.replace("https://", "") : "Website name"; font: Type.title; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 14 }
                    WinBadge { id: state; anchors.verticalCenter: parent.verticalCenter; visible: card.isNamed; text: card.site.live ? "Live" : "Off"; tone: card.site.live ? Tint.Success : Tint.Neutral }
                }
                Label { width: parent.width; text: card.isNamed ? "Guests open your menu at this address." : "Pick a name to put your menu online."; color: WinPalette.textSecondary }
            }
            Button { id: copy; anchors { right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter } visible: card.isNamed; icon.name: Icons.copy; text: "Copy link"; onClicked: card.site.copyLink() }
        }
        Divider { width: parent.width }
        Column {
            x: Space.large
            width: parent.width - 2 * x
            topPadding: Space.medium
            bottomPadding: Space.medium
            spacing: Space.tiny
            Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.site.loadError; color: WinPalette.danger }
            Label { visible: card.isNamed; text: "Website name" }
            Row {
                width: parent.width
                spacing: Space.small
                TextField {
                    width: Math.min(360, parent.width - (claim.visible ? claim.width + parent.spacing : 0))
                    label: "Website name"
                    placeholderText: "spicehub"
                    suffix: `.${card.site.domain}`
                    maximumLength: 30
                    text: card.site.typed
                    onTextEdited: card.site.type(text)
                    onAccepted: card.site.claim()
                }
                Button { id: claim; visible: card.site.free; enabled: !card.site.claiming; main: true; text: card.isNamed ? "Change name" : "Claim and go live"; onClicked: card.site.claim() }
            }
            Caption { width: parent.width; height: 16; text: card.site.answer; color: card.site.free ? WinPalette.accentText : WinPalette.textSecondary }           // its place is there before the answer
            Flow {
                width: parent.width
                visible: card.site.suggestions.length > 0
                spacing: 6
                Repeater {
                    model: card.site.suggestions
                    Chip {
                        required property string modelData
                        text: modelData
                        chosen: modelData === card.site.typed
                        onClicked: card.site.type(modelData)
                    }
                }
            }
        }
    }
}
