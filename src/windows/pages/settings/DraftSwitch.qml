import Tillora.Windows

// One of the billing settings that are on or off.
WinToggleTile {
    id: tile
    required property BillingSettingsController controller
    required property string field       // of its draft
    value: controller.draft[field]
    onChanged: value => controller.set(field, value)
}
