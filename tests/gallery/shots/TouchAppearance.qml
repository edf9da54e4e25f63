import QtQuick
import Tillora.Touch
import ".."

TouchShot {
    place: "more"
    Component.onCompleted: sheet.open()
    AppearanceSheet { id: sheet }
}
