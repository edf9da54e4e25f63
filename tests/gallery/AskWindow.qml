import QtQuick
import QtQuick.Templates as T
import Tillora.Gallery
import Tillora.Windows

// A page that has asked something, and what was typed since.
T.ApplicationWindow {
    id: window
    required property string ask
    property string keys
    visible: true
    color: WinPalette.layer
    Item { id: page }
    CounterQuestions { id: questions }
    Component.onCompleted: {
        window.requestActivate()
        questions.ask(page, ask, keys)
    }
}
