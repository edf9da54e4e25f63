import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What a customer pays at a few distances, as the settings below stand now. It stays while they scroll.
Rectangle {
    id: preview
    required property DeliverySettingsController settings
    readonly property var shown: settings.preview
    implicitWidth: parent?.width ?? 0
    implicitHeight: all.height + 20
    color: Colors.surface
    Column {
        id: all
        x: Fit.margin(preview.width, Fit.readable, Space.page)
        y: 8
        width: parent.width - 2 * x
        Caption { text: "What a customer pays" }
        Chips { margin: all.x; options: preview.settings.samples; selected: preview.settings.sample; onChanged: km => preview.settings.sample = km }
        Label {
            width: parent.width
            height: Math.max(implicitHeight, 34)
            verticalAlignment: Text.AlignBottom
            wrapMode: Text.Wrap
            text: preview.shown.charge ?? ""
            font: Type.title
            color: preview.shown.outside ? Colors.danger : Colors.ink
        }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: preview.shown.time ?? "" }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: Fit.parts(preview.shown.notes ?? "") }
        Caption {
            width: parent.width
            visible: preview.settings.pin === ""
            wrapMode: Text.Wrap
            text: "Set the restaurant location below so distance can be worked out."
            color: Colors.warning
        }
    }
    Divider { anchors.bottom: parent.bottom; color: Colors.line }
}
