import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What stands on a bill or a KOT with the settings as they are edited, and a test of it on paper.
Sheet {
    id: sheet
    required property BillingSettingsController controller
    property bool showsKot: false
    onAboutToShow: showsKot = controller.showsKot
    title: "Receipt preview"
    confirmIcon: Icons.printer
    confirmLabel: controller.printing ? "Printing…" : "Test print"
    canConfirm: !controller.printing
    onConfirmed: controller.printSample(showsKot)
    leading: SegmentedTabs {
        width: parent?.width ?? 0
        plain: true
        options: [{value: false, text: "Bill Receipt"}, {value: true, text: "KOT Receipt"}]
        selected: sheet.showsKot
        onChanged: value => sheet.showsKot = value
    }
    PaperCard {
        visible: !sheet.showsKot
        size: sheet.controller.draft.billFont
        BillPreview { restaurantId: sheet.controller.restaurantId; preview: sheet.controller.preview }
    }
    PaperCard {
        visible: sheet.showsKot
        size: sheet.controller.draft.kotFont
        KotPreview { preview: sheet.controller.preview }
    }
}
