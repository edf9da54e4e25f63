pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// A new code: to be read aloud, scanned or sent.
Sheet {
    id: dialog
    required property StaffCodeForm form
    title: `${form.name}’s code`
    subtitle: `${form.role}${form.rights === "" ? "" : " · " + form.rights} · works once · expires ${form.until}`
    confirmLabel: "Done"
    onConfirmed: accept()
    Column {
        width: parent.width
        spacing: Space.large
        Row {
            id: boxes
            readonly property real each: Math.min(56, (parent.width - 5 * 8) / 6)
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 8
            Accessible.role: Accessible.StaticText
            Accessible.name: "Code " + dialog.form.code.split("").join(" ")
            Repeater {
                model: dialog.form.code.split("")
                Rectangle {
                    id: place
                    required property string modelData
                    width: boxes.each
                    height: 64
                    radius: Size.radius
                    color: Colors.fill
                    Label { anchors.centerIn: parent; text: place.modelData; font: Type.page; Accessible.ignored: true }
                }
            }
        }
        Button { width: parent.width; icon.name: Icons.copy; text: "Copy"; onClicked: dialog.form.copyInvitation() }
        Rectangle {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 220
            height: 220
            radius: Size.radius
            color: "white"
            border.color: Colors.line
            QrPicture {
                anchors.centerIn: parent
                width: 196
                height: 196
                text: dialog.form.link
                Accessible.role: Accessible.Graphic
                Accessible.name: "QR code for join code " + dialog.form.code.split("").join(" ")
            }
        }
        StepList {
            plain: true
            steps: dialog.form.isKitchen ? [`On the kitchen tablet, open the link, or Tillora or ${dialog.form.webApp}`,
                                            "Tap “Enter join code” (web: “I’m staff”) if it isn’t filled in",
                                            "The tablet shows only the kitchen display"]
                                         : [`Send ${dialog.form.firstName} the link (WhatsApp, SMS…)`,
                                            "They tap it: Tillora installs from Play, or opens if they have it",
                                            "They are signed in and show up in your team"]
        }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "You won’t see this code again after closing this. You can always make a new one." }
    }
}
