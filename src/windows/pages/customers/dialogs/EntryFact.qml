import Tillora.Windows

// One fact about an entry of an account.
WinKeyValue {
    required property var modelData
    required property int index
    label: modelData.label
    value: modelData.value
    bold: modelData.bold
    lined: index > 0
    copied: modelData.copied
}
