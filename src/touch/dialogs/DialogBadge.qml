import QtQuick
import Tillora.Kit
import Tillora.Touch

// What a question is about, as a picture that springs into its place.
Rectangle {
    id: badge
    required property string name
    required property bool compact
    required property bool danger
    required property bool warns
    width: compact ? 36 : 56
    height: width
    radius: compact ? 10 : 18
    color: danger ? Colors.dangerSoft : warns ? Colors.warningSoft : Colors.brandSoft
    onVisibleChanged: if (visible && !Motion.reduced) arrival.restart()
    ParallelAnimation {
        id: arrival
        NumberAnimation { target: badge; property: "opacity"; from: 0; to: 1; duration: 120 }
        NumberAnimation { target: badge; property: "scale"; from: 0.7; to: 1; duration: 220; easing.type: Easing.OutBack }
    }
    Icon {
        anchors.centerIn: parent
        name: badge.name
        size: badge.compact ? 18 : 26
        color: badge.danger ? Colors.danger : badge.warns ? Colors.warning : Colors.brand
    }
}
