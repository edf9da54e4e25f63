import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Lets staff in with the code that the owner gave them. Its last character tries it.
StepPage {
    id: page
    property string code                     // of a join link
    property StaffJoinController controller: StaffJoinController {
        code: page.code
        onCodeWanted: typed.forceActiveFocus()
    }
    stepName: "Staff sign-in"
    title: "Enter your\njoin code"
    onHelpWanted: controller.contactSupport()
    foot: Button {
        width: parent?.width ?? 0
        main: true
        enabled: !page.controller.busy && page.controller.code.length === boxes.length
        text: "Join"
        onClicked: page.controller.submit()
    }
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: "Ask the owner for your 6-character code, or scan the QR on their phone. It works once, within 9 hours of being made."
        font: Type.text
        color: Colors.muted
    }
    CodeBoxes {
        id: boxes
        width: parent.width
        groupAt: 3
        value: page.controller.code
        refusals: page.controller.refusals
        waits: typed.activeFocus
        TextInput {                          // hears what is typed and pasted; the boxes show it
            id: typed
            parent: boxes.parent
            x: boxes.x
            y: boxes.y
            width: boxes.width
            height: boxes.height
            focus: true
            enabled: !page.controller.busy
            color: "transparent"
            selectionColor: "transparent"
            selectedTextColor: "transparent"
            cursorDelegate: Item {}
            inputMethodHints: Qt.ImhUppercaseOnly | Qt.ImhNoPredictiveText
            text: page.controller.code
            onTextEdited: page.controller.edit(text)
            onAccepted: page.controller.submit()
            Accessible.role: Accessible.EditableText
            Accessible.name: `Join code, ${page.controller.code.length} of ${boxes.length} characters`
        }
    }
    TextButton {
        x: -horizontalPadding
        enabled: !page.controller.busy
        icon.name: Icons.qr
        text: "Scan QR code instead"
        onClicked: Navigation.push("StaffScanPage", {controller: page.controller})
    }
}
