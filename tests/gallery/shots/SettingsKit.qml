import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    WinSettingsScaffold {
        anchors.fill: parent
        title: "Billing and receipts"
        tabs: ["Sales", "Receipts", "Taxes", "Numbers"]
        tab: 1
        actions: Button { text: "Test print"; icon.name: Icons.printer }
        WinSettingsSection { text: "Receipt" }
        WinSettingsGroup {
            WinSettingTile {
                icon.name: Icons.printer
                title: "Copies"
                subtitle: "Printed when a bill is saved"
                trailing: WinStepper { value: 2; min: 1; max: 5; unit: "copies" }
            }
            WinToggleTile { icon.name: Icons.note; title: "Print notes"; subtitle: "What was written on the bill shows below the dishes"; value: true }
            WinToggleTile { icon.name: Icons.lock; title: "Ask for the PIN before a reprint"; enabled: false }
            WinExpanderTile {
                icon.name: Icons.tables
                title: "Layout"
                subtitle: "What stands on the receipt, and how large"
                open: true
                WinSettingTile {
                    nested: true
                    compact: true
                    title: "Text size"
                    trailing: WinSegmented {
                        segments: [{value: 1, text: "Small"}, {value: 2, text: "Normal"}, {value: 3, text: "Large"}]
                        selected: 2
                    }
                }
                WinToggleTile { nested: true; compact: true; title: "Show the GST number"; value: true }
            }
        }
        WinNote { text: "Changes show on the next receipt." }
        WinSettingsSection { text: "Rounding" }
        WinSettingsGroup {
            WinSettingTile {
                title: "Round off the bill"
                subtitle: "₹248.60 becomes ₹249, ₹248.40 becomes ₹248."
                trailing: Select { label: "Round off the bill"; value: 1; model: [{value: 1, text: "Nearest"}] }
            }
        }
    }
}
