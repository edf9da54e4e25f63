import QtQuick
import Tillora.Kit
import Tillora.Windows

// What a title bar does to its window.
Row {
    id: buttons
    required property Window window
    readonly property bool maximised: window.visibility === Window.Maximized
    CaptionButton {
        text: "Minimise"
        icon.name: Icons.minimise
        onClicked: WinFrame.minimise(buttons.window)
    }
    CaptionButton {
        text: buttons.maximised ? "Restore" : "Maximise"
        icon.name: buttons.maximised ? Icons.restore : Icons.maximise
        onClicked: WinFrame.toggleMaximised(buttons.window)
    }
    CaptionButton {
        closes: true
        text: "Close"
        icon.name: Icons.close
        onClicked: buttons.window.close()
    }
}
