import QtQuick
import Tillora.Windows

// How the restaurant bills, and what its slips show, beside the slip itself.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property BillingSettingsController controller: BillingSettingsController { restaurantId: page.restaurantId }
    title: "Billing and receipts"
    tabs: ["Sales", "Receipts"]
    onTabChosen: index => tab = index
    actions: Button {
        main: true
        enabled: !page.controller.saving
        soon: page.controller.saving
        text: page.controller.saving ? "Saving…" : "Save changes"
        onClicked: page.controller.save()
    }
    Connections {
        target: page.controller.upi
        function onMissing(): void {
            page.tab = 1
            page.goTo(receipts.upiId)
        }
    }
    Item {
        id: body
        readonly property bool isWide: width >= 920          // else the switches have no room beside their labels
        readonly property Item settings: page.tab === 0 ? sales : receipts
        width: parent.width
        height: isWide ? Math.max(settings.height, preview.height) : settings.height + preview.height
        SalesSettings {
            id: sales
            visible: page.tab === 0
            width: body.isWide ? preview.x - 24 : body.width
            controller: page.controller
        }
        ReceiptLines {
            id: receipts
            visible: page.tab === 1
            width: sales.width
            controller: page.controller
        }
        ReceiptPreview {
            id: preview
            x: body.isWide ? body.width - width : 0
            // Stays in sight, its end when it is too high for that.
            y: body.isWide ? Math.max(0, Math.min(page.scrolled + Math.min(0, page.inSight - height), body.height - height)) : body.settings.height
            width: body.isWide ? 360 : body.width
            controller: page.controller
        }
    }
}
