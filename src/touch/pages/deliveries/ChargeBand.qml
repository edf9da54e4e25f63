import QtQuick
import Tillora.Kit
import Tillora.Touch

// "Up to 3 km → ₹30": how far, and what it costs to bring it there.
Item {
    id: band
    required property string km
    required property string fee
    required property string symbol
    signal typed(string km, string fee)
    signal removed()
    implicitWidth: parent?.width ?? 0
    implicitHeight: Size.field
    Label { id: words; height: parent.height; text: "Up to"; font: Type.small; color: Colors.inkSoft }
    Row {
        id: fields
        anchors { left: words.right; leftMargin: Space.small; right: bin.left }
        spacing: 6
        TextField {
            id: far
            width: (fields.width - 30) / 2
            label: "Distance"
            placeholderText: "km"
            suffix: "km"
            text: band.km
            validator: NumberRule { decimals: 3 }
            inputMethodHints: Qt.ImhFormattedNumbersOnly
            onTextEdited: band.typed(text, costs.text)
        }
        Icon { anchors.verticalCenter: parent.verticalCenter; name: Icons.arrowRight; size: 18; color: Colors.muted }
        TextField {
            id: costs
            width: (fields.width - 30) / 2
            label: "Delivery charge"
            placeholderText: "0"
            prefix: band.symbol
            text: band.fee
            validator: RegularExpressionValidator { regularExpression: /^[\d,]*(\.\d{0,2})?$/ }
            inputMethodHints: Qt.ImhFormattedNumbersOnly
            onTextEdited: band.typed(far.text, text)
        }
    }
    IconButton { id: bin; anchors { right: parent.right; rightMargin: -10; verticalCenter: parent.verticalCenter } icon.name: Icons.close; icon.width: 18; ink: Colors.muted; text: "Remove band"; Accessible.name: band.km === "" ? text : `Remove band up to ${band.km} km`; onClicked: band.removed() }
}
