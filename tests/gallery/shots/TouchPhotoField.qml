import QtQuick
import Tillora.Kit
import Tillora.Touch
import ".."

// Photos in a form: none yet, one that is there, and small ones.
TouchCanvas {
    Row {
        x: 20
        y: 40
        spacing: 16
        PhotoField { url: ""; target: undefined }
        PhotoField { url: Qt.resolvedUrl("../dish.jpg"); target: undefined }
        PhotoThumb { url: ""; iconName: Icons.kitchen; size: 44 }
    }
}
