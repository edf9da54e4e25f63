pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks how a bill is paid. Digits go to the cash received, the arrow keys to another method, Enter saves.
Dialog {
    id: dialog
    required property PaymentForm form
    readonly property bool wide: availableWidth >= 560
    readonly property bool hasSide: form.asksForCash || form.upiId !== ""
    maximumWidth: 760
    maximumHeight: 820
    title: "Payment"
    confirmLabel: form.action
    confirmKey: "Enter"
    canConfirm: form.canSave
    onConfirmed: form.save()
    Component.onCompleted: goToEntry(Qt.OtherFocusReason)

    function choose(account: string): void {
        form.account = account
        goToEntry(Qt.OtherFocusReason)
        cash.field.selectAll()           // what was typed before the change of mind is typed anew
    }
    function goDown(): void {
        if (form.chooseNext(1) || !credit.visible)
            goToEntry(Qt.TabFocusReason)
        else
            credit.forceActiveFocus(Qt.TabFocusReason)
    }
    function goUp(): void {
        if (!credit.activeFocus)
            form.chooseNext(-1)
        goToEntry(Qt.TabFocusReason)
    }
    function goToPart(step: int): void {
        const fields = Array.from({length: parts.count}, (_, i) => parts.itemAt(i).field)
        fields[fields.findIndex(field => field.activeFocus) + step]?.forceActiveFocus(Qt.TabFocusReason)
    }
    function goToEntry(reason: int): void {
        const entry = form.split ? parts.itemAt(0)?.field : form.asksForCash ? cash.field : methods.itemAt(form.methods.findIndex(m => m.id === form.account))
        entry?.forceActiveFocus(reason)
    }

    Connections {
        target: dialog.scanner
        function onScanned(): void { dialog.form.refuseDish() }
    }
    Connections {
        target: dialog.form
        function onCustomerChanged(): void { dialog.goToEntry(Qt.OtherFocusReason) }
    }

    header: DialogHead {
        title: dialog.title
        subtitle: dialog.form.customer
        Column {
            spacing: Space.tiny
            Label {
                anchors.right: parent.right
                text: dialog.form.due
                font: Type.figure
            }
            Caption {
                anchors.right: parent.right
                visible: text !== ""
                text: dialog.form.dueNote
            }
            Row {
                anchors.right: parent.right
                visible: dialog.form.canSplit
                spacing: Space.small
                Caption {
                    anchors.verticalCenter: parent.verticalCenter
                    text: "Split payment"
                    Accessible.ignored: true
                }
                Switch {
                    label: "Split payment"
                    value: dialog.form.split
                    onChanged: value => {
                        dialog.form.split = value
                        dialog.goToEntry(Qt.OtherFocusReason)
                    }
                }
            }
        }
    }

    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.medium             // where its bar stands
        spacing: Space.medium
        FormScanner { onScanned: dialog.form.refuseDish() }
        InfoBar {
            width: parent.width
            visible: title !== ""
            title: dialog.form.paidNote
        }
        Flow {
            width: parent.width
            visible: !dialog.form.split
            spacing: dialog.wide ? Space.page : Space.large
            Keys.onUpPressed: dialog.goUp()
            Keys.onDownPressed: dialog.goDown()
            Column {
                width: dialog.wide ? (parent.width - Space.page) / 2 : parent.width      // also while nothing stands beside them
                spacing: 6
                Repeater {
                    id: methods
                    model: dialog.form.methods
                    PaymentMethod {
                        required property var modelData
                        width: parent.width
                        icon.name: modelData.icon
                        text: modelData.label
                        hint: modelData.hint
                        chosen: modelData.id === dialog.form.account
                        onClicked: dialog.choose(modelData.id)
                    }
                }
                PaymentMethod {
                    id: credit
                    width: parent.width
                    visible: dialog.form.offersCredit
                    icon.name: Icons.credit
                    text: "Udhar"
                    hint: "Put this bill on a customer's credit"
                    focusPolicy: Qt.TabFocus       // when no customer is picked, digits still go to the cash received
                    onClicked: dialog.form.pickCustomer()
                }
            }
            Column {
                width: dialog.wide ? (parent.width - Space.page) / 2 : parent.width
                visible: dialog.hasSide
                PaymentQr {
                    width: parent.width
                    visible: dialog.form.upiId !== ""
                    amount: dialog.form.toCollect
                    upiId: dialog.form.upiId
                    link: dialog.form.upiLink
                }
                PaymentCash {
                    id: cash
                    width: parent.width
                    visible: dialog.form.asksForCash
                    form: dialog.form
                    onSubmitted: dialog.confirmed()
                }
            }
        }
        Column {
            width: parent.width
            visible: dialog.form.split
            spacing: Space.small
            Keys.onUpPressed: dialog.goToPart(-1)
            Keys.onDownPressed: dialog.goToPart(1)
            Repeater {
                id: parts
                model: dialog.form.split ? dialog.form.methods : []
                PaymentPart {
                    required property var modelData
                    width: parent.width
                    icon: modelData.icon
                    label: modelData.label
                    symbol: dialog.form.symbol
                    text: dialog.form.parts[modelData.id] ?? ""
                    canTakeRest: dialog.form.left > 0
                    onChanged: text => dialog.form.setPart(modelData.id, text)
                    onRestWanted: dialog.form.putRestOn(modelData.id)
                    onSubmitted: dialog.confirmed()
                }
            }
            Label {
                anchors.right: parent.right
                text: dialog.form.leftText
                font: Type.strong
                color: dialog.form.left === 0 ? WinPalette.successInk : WinPalette.dangerInk
            }
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: dialog.form.note
            color: dialog.form.noteWarns ? WinPalette.dangerInk : WinPalette.textSecondary
        }
    }
}
