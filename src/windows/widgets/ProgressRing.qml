import QtQuick
import Tillora.Kit
import Tillora.Windows

// Turns while something is under way.
Icon {
    id: ring
    size: 20
    name: Icons.ring
    color: WinPalette.accent
    Accessible.role: Accessible.ProgressBar
    Accessible.name: "Busy"
    RotationAnimation on rotation {
        running: ring.visible && !Motion.reduced
        loops: Animation.Infinite
        from: 0
        to: 360
        duration: 900
    }
}
