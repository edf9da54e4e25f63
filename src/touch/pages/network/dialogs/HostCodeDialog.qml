import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The code of a host that can't be seen from here.
Sheet {
    id: sheet
    required property HostCodeForm form
    title: "Enter host code"
    subtitle: "On the host, open Local network and tap Copy code."
    confirmLabel: "Pair"
    canConfirm: form.found !== ""
    onConfirmed: form.submit()
    Column {
        width: parent.width
        spacing: Space.medium
        Button {
            width: parent.width
            icon.name: Icons.paste
            text: "Paste code"
            onClicked: sheet.form.paste()
        }
        FormText {
            label: "or type it"
            placeholderText: "tilan:192.168.1.20:8790:…"
            lines: 3
            clearLabel: "Clear"
            text: sheet.form.text
            help: sheet.form.found
            error: sheet.form.problem
            onChanged: text => {
                sheet.form.text = text
                if (text.endsWith("\n"))        // the keyboard's "done"
                    sheet.form.submit()
            }
        }
    }
}
