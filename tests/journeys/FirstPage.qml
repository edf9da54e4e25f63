import QtQuick
import Tillora.Windows

FocusScope {
    WinSearchBox {
        placeholderText: "Search dishes"
        focus: true
    }
}
