import QtQuick
import Tillora.Touch
import ".."

TouchShot {
    Component.onCompleted: clock.open()
    TimeSheet { id: clock; title: "Monday opens"; minutes: 11 * 60 + 30 }
}
