pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Our policies; each opens in the browser.
Sheet {
    id: sheet
    readonly property PolicyPages pages: PolicyPages { onOpened: sheet.accept() }
    title: "Policies"
    subtitle: "How Tillora handles your data, payments and account."
    padded: false
    Repeater {
        model: sheet.pages.titles
        Entry {
            required property string modelData
            required property int index
            iconName: [Icons.lock, Icons.policies, Icons.undo, Icons.close, Icons.bin][index]
            text: modelData
            leads: false
            onClicked: sheet.pages.open(index)
            Icon { name: Icons.outside; size: 18; color: Colors.quiet }
        }
    }
}
