import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The code of a host, held up to the webcam or in a picture.
Dialog {
    id: dialog
    required property HostCodeForm form
    title: "Scan the host code"
    maximumWidth: 448
    confirmLabel: ""
    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label { width: parent.width; wrapMode: Text.Wrap; text: "On the host, open Local network and hold its code up to the webcam." }
        WebcamQrScanner {
            width: parent.width
            height: 300
            onFound: text => dialog.form.take(text)
        }
        Button { icon.name: Icons.picture; text: "Open a picture"; onClicked: dialog.form.openPicture() }
    }
}
