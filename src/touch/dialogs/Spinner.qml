import QtQuick
import Tillora.Kit
import Tillora.Touch

// Something is being done, or waited for.
TraceSpinner {
    id: spinner
    line: Colors.divider
    bright: Colors.brand
    NumberAnimation on at { running: spinner.visible && !Motion.reduced; loops: Animation.Infinite; from: 0; to: 1; duration: 1500 }
    Logo { anchors.centerIn: parent; size: 40 }
}
