import QtQuick
import Tillora.Windows

// A small whole number of a form, from 1 on.
WinFormRow {
    id: row
    required property string field
    required property int most
    readonly property FormField at: FormField { control: row; name: row.field }
    WinStepper {
        min: 1
        max: row.most
        value: row.at.value ?? 1
        Accessible.role: Accessible.StaticText
        Accessible.name: `${row.label} ${value}`
        onChanged: value => row.at.set(value)
    }
}
