import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// A rider's cash is counted into the till. Whether it is all of it shows while the number is typed.
Sheet {
    id: sheet
    required property TakeCashForm form
    title: `Take cash from ${form.name}`
    subtitle: `Expected ${form.expected} (their cash in hand)`
    confirmLabel: "Take cash"
    confirmIcon: Icons.cash
    onConfirmed: form.save()
    pinned: Column {
        width: parent.width
        bottomPadding: Space.small
        Rectangle {                          // always there, so that nothing moves
            width: parent.width
            height: Math.max(48, words.implicitHeight + 16)
            radius: Size.radius
            opacity: words.text === "" ? 0 : 1
            color: sheet.form.warns ? Colors.dangerSoft : Colors.brandSoft
            Label { id: words; x: 14; width: parent.width - 28; height: parent.height; wrapMode: Text.Wrap; text: Fit.parts(sheet.form.verdict); font: Type.smallStrong; color: sheet.form.warns ? Colors.danger : Colors.brandInk }
        }
    }
    AmountPad {
        focus: true
        prefix: sheet.form.symbol
        text: sheet.form.counted
        onChanged: text => sheet.form.counted = text
        onSubmitted: sheet.confirmed()
    }
}
