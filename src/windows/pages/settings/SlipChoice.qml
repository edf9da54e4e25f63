import Tillora.Windows

// Which slip is edited and previewed.
WinSegmented {
    required property BillingSettingsController controller
    segments: [{value: false, text: "Bill Receipt"}, {value: true, text: "KOT Receipt"}]
    selected: controller.showsKot
    onChanged: value => controller.showsKot = value
}
