import QtQuick
import Tillora.Touch
import ".."

// A text is asked for while the keyboard is open, and a notice shows at the top.
TouchShot {
    Component.onCompleted: {
        Keyboard.height = 260
        question.open()
        notice.open()
    }
    PromptDialog {
        id: question
        title: "New category"
        label: "Name"
        confirmLabel: "Add"
        error: "There is a category of this name already."
        initial: "Starters"
    }
    Toast {
        id: notice
        message: "Tandoori Chicken is off the bill."
        action: "Undo"
    }
}
