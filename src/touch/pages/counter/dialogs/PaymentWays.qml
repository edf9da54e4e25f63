pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The ways to pay, in rows. Where there is no height for all of these, they scroll sideways.
ChipRow {
    id: ways
    required property PaymentForm form
    required property bool low
    required property real most              // that they may be high
    readonly property int count: form.methods.length + (form.offersCredit ? 1 : 0)
    readonly property int across: Fit.columns(5, parent?.width ?? 0, 100, Space.small, 3)      // of them in sight
    readonly property int rows: Math.max(1, Math.min(Math.ceil(count / across), Math.floor((most + Space.small) / (heightOf(1, low) + Space.small))))
    readonly property int columns: Math.max(across, Math.ceil(count / rows))
    readonly property real each: ((parent?.width ?? 0) - (across - 1) * Space.small) / (columns > across ? across + 0.3 : across)     // the next one looks in
    margin: Space.page

    function heightOf(rows: int, low: bool): real { return rows * ((low ? 32 : 44) + Type.lineHeight(Type.captionStrong.pixelSize) + Space.small) - Space.small }
    function heightWhen(low: bool): real { return heightOf(Math.ceil(count / across), low) }

    Grid {
        columns: ways.columns
        spacing: Space.small
        Repeater {
            model: ways.form.methods
            PictureButton {
                required property var modelData
                width: ways.each
                low: ways.low
                main: modelData.id === ways.form.account
                icon.name: modelData.icon
                text: modelData.label
                onClicked: ways.form.account = modelData.id
                onXChanged: if (main) ways.bringToMiddle(this)       // chosen before: of a saved bill
            }
        }
        PictureButton {
            width: ways.each
            low: ways.low
            visible: ways.form.offersCredit
            icon.name: Icons.credit
            text: "Udhar"
            Accessible.description: "Put this bill on a customer's credit"
            onClicked: ways.form.pickCustomer()
        }
    }
}
