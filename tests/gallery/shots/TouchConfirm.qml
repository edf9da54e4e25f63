import QtQuick
import Tillora.Touch
import ".."

TouchShot {
    Component.onCompleted: question.open()
    ConfirmDialog {
        id: question
        title: "Delete “Paneer Butter Masala”?"
        message: "It leaves the menu on all devices. Bills that have it keep it."
        confirmLabel: "Delete dish"
        danger: true
    }
}
