pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What goes into a file, and which kind of file. It keeps its height whatever is chosen.
Dialog {
    id: dialog
    required property ExportForm form
    required property ReportsController report           // of the page
    property ReportsController counted: ReportsController { restaurantId: dialog.form.restaurantId; period: dialog.form.period }
    readonly property bool paired: availableWidth >= 560
    readonly property var columns: columnsOf(Array.from(form.groups))
    maximumWidth: 860
    title: "Export a report"
    confirmLabel: form.exportLabel
    onConfirmed: form.answer()
    header: DialogHead {
        title: dialog.title
        Select { width: 160; label: "Period"; model: dialog.report.periods; value: dialog.form.period; onChanged: period => dialog.form.period = period; onSubmitted: if (dialog.canConfirm) dialog.confirmed() }
    }

    function columnsOf(groups: var): var {               // so that both end together
        const isLeft = group => ["Sales", "Audit"].includes(group.text)
        return groups.length === 1 ? [groups] : [groups.filter(isLeft), groups.filter(group => !isLeft(group))]
    }

    component Kind: RadioButton {
        id: kind
        required property var modelData
        width: parent?.width ?? 0
        implicitHeight: implicitContentHeight
        enabled: modelData.allowed
        chosen: modelData.value === dialog.form.kind
        text: modelData.text
        Accessible.description: modelData.help
        onClicked: dialog.form.kind = modelData.value
        Icon { x: kind.leftPadding; y: 8; name: kind.modelData.icon; size: 16; color: WinPalette.textSecondary }
        contentItem: Column {
            leftPadding: 16 + Space.small    // the icon
            topPadding: 6
            bottomPadding: 6
            Row {
                spacing: Space.small
                Label { text: kind.text; font: Type.strong }
                WinBadge { visible: kind.modelData.excelOnly; implicitHeight: 20; text: "Excel only" }
            }
            Caption { width: parent.width - parent.leftPadding; wrapMode: Text.Wrap; text: kind.modelData.help }
        }
    }
    Column {
        id: all
        width: dialog.availableWidth
        spacing: Space.medium
        Row {
            id: extent
            spacing: Space.small
            Icon { anchors.verticalCenter: parent.verticalCenter; name: Icons.bookings; size: 16; color: WinPalette.textSecondary }
            Label { text: dialog.counted.extent; color: WinPalette.textSecondary }
            Caption {
                anchors.verticalCenter: parent.verticalCenter
                visible: dialog.counted.toFetch > 0
                text: `Fetching older days: ${dialog.counted.fetched} of ${dialog.counted.toFetch}`
            }
        }
        InfoBar {
            id: warning
            width: parent.width
            visible: message !== ""
            tone: dialog.counted.failure === "" ? Tint.Warning : Tint.Danger
            message: dialog.counted.failure || dialog.counted.missing
            action: "Retry"
            onActed: dialog.counted.retry()
        }
        Row {
            id: formats
            width: parent.width
            spacing: Space.medium
            Keys.forwardTo: [stop]
            OneStop { id: stop; of: formats }
            Repeater {
                model: [{value: ExportForm.Excel, mark: "XL", ink: "#107c41", text: "Excel", help: "For your CA"},
                        {value: ExportForm.Pdf, mark: "PDF", ink: "#c42b1c", text: "PDF", help: "To print or share"},
                        {value: ExportForm.Tally, mark: "T", ink: "#1f5fa8", text: "Tally", help: "To import into TallyPrime"}]
                FormatCard {
                    required property var modelData
                    width: (formats.width - 2 * formats.spacing) / 3
                    mark: modelData.mark
                    ink: modelData.ink
                    text: modelData.text
                    help: modelData.help
                    chosen: modelData.value === dialog.form.format
                    onClicked: dialog.form.format = modelData.value
                }
            }
        }
        ScrollPane {
            x: -margin                   // room for the rings of the keyboard
            width: parent.width + 2 * margin
            height: Math.min(516, (dialog.window?.height ?? 0) - 288) - (warning.visible ? warning.height + all.spacing : 0)
            margin: Space.tiny
            Flow {
                width: parent.width
                spacing: Space.large
                Repeater {
                    model: dialog.columns
                    Column {
                        id: column
                        required property var modelData
                        width: dialog.paired && dialog.columns.length > 1 ? ((parent?.width ?? 0) - Space.large) / 2 : parent?.width ?? 0
                        Repeater {
                            model: column.modelData
                            Column {
                                id: group
                                required property var modelData
                                width: parent?.width ?? 0
                                Keys.forwardTo: [within]
                                OneStop { id: within; of: group }
                                Caption { topPadding: Space.medium; bottomPadding: Space.tiny; text: group.modelData.text; font: Type.group; Accessible.role: Accessible.Heading }
                                Repeater { model: group.modelData.kinds; Kind {} }
                            }
                        }
                    }
                }
            }
            Column {
                width: parent.width
                visible: dialog.form.forTally
                topPadding: Space.medium
                spacing: Space.medium
                WinSwitchRow {
                    title: "Include purchases"
                    subtitle: "Supplier bills with input GST, supplier payments, debit notes and TDS"
                    value: dialog.form.purchases
                    onChanged: on => dialog.form.purchases = on
                }
                InfoBar {
                    width: parent.width
                    tone: Tint.Neutral
                    message: "In TallyPrime, open the company, then Alt+O Import → Transactions and pick the .xml file. Ledgers it needs are made for you. Import each period once: importing the same file again doubles the vouchers."
                }
            }
        }
    }
}
