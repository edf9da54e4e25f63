pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks how a printer is reached, what it prints and on which paper.
Dialog {
    id: dialog
    required property PrinterSetupForm form
    maximumWidth: 560
    onConfirmed: form.save()
    onOpened: if (!form.isTyped) connections.nextItemInFocusChain().forceActiveFocus()

    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.tiny               // for the focus rings
        spacing: Space.large
        WinLabeled {
            label: "Connection"
            WinSegmented {
                id: connections
                segments: dialog.form.kinds
                selected: dialog.form.kind
                onChanged: value => dialog.form.kind = value
            }
        }
        WinField {
            visible: dialog.form.isTyped
            onVisibleChanged: if (visible) forceActiveFocus()
            error: dialog.form.addressError
            onErrorChanged: if (error !== "") forceActiveFocus()
            label: "IP address"
            placeholderText: "192.168.1.50"
            help: "Port 9100 unless you add :port"
            validator: TextRule { characters: "A-Za-z0-9_.:\\-" }
            text: dialog.form.address
            autofocus: dialog.form.isTyped
            onChanged: text => dialog.form.address = text
            onSubmitted: dialog.form.save()
        }
        WinLabeled {
            visible: !dialog.form.isTyped
            label: "Printer"
            Item {
                width: parent.width
                height: Math.max(lookAgain.height, none.height)
                Select {
                    width: lookAgain.x - Space.small
                    visible: dialog.form.choices.length > 0
                    label: "Printer"
                    placeholderText: "Pick a printer"
                    model: dialog.form.choices
                    value: dialog.form.picked
                    onChanged: value => dialog.form.picked = value
                    onSubmitted: dialog.form.save()
                }
                Label {
                    id: none
                    anchors.verticalCenter: parent.verticalCenter
                    width: lookAgain.x - Space.medium
                    wrapMode: Text.Wrap
                    text: dialog.form.noChoice
                    color: WinPalette.textSecondary
                }
                Button {
                    id: lookAgain
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    enabled: !dialog.form.looking
                    text: "Look again"
                    onClicked: dialog.form.look()
                }
            }
        }
        WinLabeled {
            visible: dialog.form.stations.length > 0
            label: "Stations"
            help: dialog.form.stationsHint
            WinSegmented {
                segments: [{value: true, text: "All stations"}, {value: false, text: "Choose"}]
                selected: dialog.form.takesAll
                onChanged: value => dialog.form.takesAll = value
            }
            Flow {
                width: parent.width
                visible: !dialog.form.takesAll
                topPadding: Space.tiny
                spacing: Space.large
                Repeater {
                    model: dialog.form.stations
                    CheckBox {
                        required property var modelData
                        text: modelData.name
                        value: dialog.form.taken.includes(modelData.id)
                        onChanged: value => dialog.form.take(modelData.id, value)
                    }
                }
            }
        }
        WinLabeled {
            label: "Paper width"
            WinSegmented {
                segments: [{value: 58, text: "58 mm (2\")"}, {value: 80, text: "80 mm (3\")"}]
                selected: dialog.form.paper
                onChanged: value => dialog.form.paper = value
            }
        }
        WinSwitchRow {
            title: "Auto-cut"
            subtitle: dialog.form.paper < 80 ? "Most 58 mm printers have no cutter. Turn on only if yours does."
                                             : "Cut the paper after each ticket. Turn off if the printer has no cutter or it is turned off: extra paper is fed so the ticket tears off whole."
            value: dialog.form.autoCut
            onChanged: value => dialog.form.autoCut = value
        }
        WinSwitchRow {
            visible: dialog.form.printsQr
            title: "Printer draws QR codes"
            subtitle: "Turn off if QR codes come out blank"
            value: dialog.form.nativeQr
            onChanged: value => dialog.form.nativeQr = value
        }
        Label {
            width: parent.width
            visible: text !== "" && dialog.form.addressError === ""
            wrapMode: Text.Wrap
            text: dialog.form.problem
            color: WinPalette.dangerInk
            Accessible.role: Accessible.AlertMessage
        }
    }
}
