pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks for a table, or for several; each tells whether it has guests.
Dialog {
    id: dialog
    required property TableForm form
    readonly property var states: form.states
    readonly property bool later: form.noTable !== ""        // a table is held for guests who come later, or none is
    maximumWidth: 640
    maximumHeight: 720
    title: form.title
    confirmLabel: form.confirmLabel
    canConfirm: form.canConfirm
    closePolicy: Dialog.CloseOnEscape | Dialog.CloseOnPressOutside
    onConfirmed: form.confirm()
    header: DialogHead {
        title: dialog.title
        Row {
            height: 28                       // as the title
            spacing: Space.medium
            visible: !dialog.later
            WinBadgeDot { anchors.verticalCenter: parent.verticalCenter; label: "Free"; color: WinPalette.strokeStrong }
            WinBadgeDot { anchors.verticalCenter: parent.verticalCenter; label: "Running"; color: WinPalette.accent; fill: WinPalette.successFill }
        }
    }

    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.medium                 // for the scroll bar and the ring of the focus
        below: Space.tiny
        Button {
            visible: text !== ""
            text: dialog.form.noTable
            onClicked: dialog.form.pickNone()
        }
        Label {
            width: parent.width
            visible: dialog.form.sections.length === 0
            wrapMode: Text.Wrap
            text: dialog.form.failure || "No tables yet. Add them on the Tables tab."
            color: WinPalette.textSecondary
        }
        Repeater {
            model: dialog.form.sections
            Column {
                id: section
                required property var modelData
                required property int index
                width: parent.width
                Item {
                    width: parent.width
                    height: name.height
                    Label {
                        id: name
                        topPadding: section.index > 0 || dialog.later ? Space.large : 0
                        bottomPadding: Space.small
                        text: section.modelData.name
                        font: Type.strong
                        Accessible.role: Accessible.Heading
                    }
                    Caption {
                        anchors { right: parent.right; baseline: name.baseline }
                        text: dialog.form.free[section.modelData.id] ?? ""
                    }
                }
                Flow {
                    id: tables
                    readonly property int columns: Math.max(1, Math.round((width + spacing) / 104))
                    width: parent.width
                    spacing: Space.small
                    Repeater {
                        model: section.modelData.tables
                        TableTile {
                            required property var modelData
                            required property int index
                            width: Math.floor((tables.width + tables.spacing) / tables.columns) - tables.spacing
                            name: modelData.name
                            table: dialog.states[modelData.id]
                            later: dialog.later
                            focus: section.index === 0 && index === 0
                            onClicked: dialog.form.pick(modelData.id)
                        }
                    }
                }
            }
        }
    }
}
