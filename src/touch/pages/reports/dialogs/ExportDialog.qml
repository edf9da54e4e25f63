pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// A report as a file. One tap on it ends the question: the kind of file is chosen before, and mostly right.
Sheet {
    id: sheet
    required property ExportForm form
    required property ReportsController report           // of the page: a file holds the same period
    title: "Export a report"
    full: true
    leading: Column {
        width: parent.width
        spacing: Space.medium
        Flow {
            width: parent.width
            spacing: Space.small
            Tag { iconName: Icons.bookings; iconSize: 14; margin: 4; text: sheet.report.periods[sheet.report.period].text; tone: Tint.Success }
            Caption { height: Math.max(implicitHeight, 22); verticalAlignment: Text.AlignVCenter; text: sheet.report.extent }
        }
        Row {
            id: formats
            width: parent.width
            spacing: Space.small
            Repeater {
                model: [{value: ExportForm.Excel, icon: Icons.grid, text: "Excel", detail: "For your CA"},
                        {value: ExportForm.Pdf, icon: Icons.document, text: "PDF", detail: "To print, share"},
                        {value: ExportForm.Tally, icon: Icons.importFile, text: "Tally", detail: "To import"}]
                FormatTile {
                    required property var modelData
                    width: (formats.width - 2 * formats.spacing) / 3
                    iconName: modelData.icon
                    text: modelData.text
                    detail: modelData.detail
                    chosen: modelData.value === sheet.form.format
                    onClicked: sheet.form.format = modelData.value
                }
            }
        }
    }
    Column {
        width: parent.width
        spacing: Space.small
        Repeater {
            model: sheet.form.groups
            Column {
                id: group
                required property var modelData
                width: parent?.width ?? 0
                SectionLabel { topPadding: Space.tiny; bottomPadding: 6; text: group.modelData.text.toUpperCase() }
                Box {
                    Repeater {
                        model: group.modelData.kinds
                        Entry {
                            required property var modelData
                            enabled: modelData.allowed
                            opacity: enabled ? 1 : 0.5
                            iconName: modelData.icon
                            text: modelData.text
                            tag: modelData.excelOnly ? "Excel only" : ""
                            detail: modelData.help
                            detailLines: 3
                            ruled: false
                            onClicked: {
                                sheet.form.kind = modelData.value
                                sheet.form.answer()
                            }
                        }
                    }
                    SwitchRow {
                        visible: sheet.form.forTally
                        text: "Include purchases"
                        help: "Supplier bills with input GST, supplier payments, debit notes and TDS"
                        value: sheet.form.purchases
                        onChanged: value => sheet.form.purchases = value
                    }
                }
            }
        }
        Remark {
            width: parent.width
            visible: sheet.form.forTally
            iconName: Icons.info
            ink: Colors.muted
            text: "In TallyPrime, open the company, then Alt+O Import → Transactions and pick this .xml file. Ledgers it needs are made for you. Import each period once: importing the same file again doubles the vouchers."
        }
    }
}
