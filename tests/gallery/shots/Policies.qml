import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    PoliciesDialog { visible: true }
}
