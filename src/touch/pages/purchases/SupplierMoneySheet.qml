import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Money for a supplier, or from them. Which bills it clears, and what is owed after it, shows above the button.
Sheet {
    id: sheet
    required property SupplierMoneyForm form
    title: form.title
    subtitle: form.intro
    confirmLabel: form.saving ? "Saving…" : form.saveLabel
    canConfirm: !form.saving
    unsaved: form?.unsaved ?? false         // also while it goes
    onConfirmed: form.save()
    pinned: Column {
        width: parent?.width ?? 0
        visible: sheet.form.after !== ""
        bottomPadding: Space.medium
        Item {
            width: parent.width
            height: left.height
            Label { id: left; text: sheet.form.after; color: Colors.inkSoft }
            Label { anchors.right: parent.right; text: sheet.form.afterAmount; font: Type.strong }
        }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; maximumLineCount: 2; text: Fit.parts(sheet.form.clears) }
    }
    Column {
        width: parent.width
        spacing: Space.large
        SumField {
            focus: true
            label: sheet.form.amountLabel
            prefix: sheet.form.symbol
            text: sheet.form.amount
            help: sheet.form.amountHelp
            error: sheet.form.error
            validator: NumberRule {}
            onChanged: text => sheet.form.amount = text
        }
        Row {
            id: tax
            width: parent.width
            visible: sheet.form.tdsLabel !== ""
            spacing: Space.medium
            AmountText { width: (tax.width - 12) / 2; label: sheet.form.tdsLabel; prefix: sheet.form.symbol; text: sheet.form.tds; help: sheet.form.tdsHelp; onChanged: text => sheet.form.tds = text }
            FormField {
                width: (tax.width - 12) / 2
                label: "You pay"
                Rectangle {
                    width: parent.width
                    height: Size.field
                    radius: Size.radius
                    color: Colors.brandSoft
                    Label { x: 14; width: parent.width - 28; height: parent.height; text: sheet.form.youPay; font: Type.section; color: Colors.brandInk }
                }
            }
        }
        Box {
            visible: sheet.form.accountLabel !== ""
            PickRow {
                text: sheet.form.accountLabel
                options: sheet.form.accounts
                selected: sheet.form.accountId
                placeholderText: "Cash"
                onChanged: accountId => sheet.form.accountId = accountId
            }
        }
        TextButton { x: -Space.medium; width: Math.min(implicitWidth, parent.width + 2 * Space.medium); visible: sheet.form.upi !== ""; text: `Open a UPI app to pay ${sheet.form.upi}`; onClicked: sheet.form.openUpi() }
        FormText { label: "Note"; optional: true; maximumLength: 80; placeholderText: sheet.form.noteHint; text: sheet.form.note; onChanged: text => sheet.form.note = text }
    }
}
