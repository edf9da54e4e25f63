import QtQuick
import Tillora.Touch

// What a rider does at the next door. The order it is about stands on it, too.
Button {
    id: button
    required property var delivery           // see rider_card.h
    implicitWidth: parent?.width ?? 0
    implicitHeight: 60
    main: true
    text: delivery.action ?? ""
    contentItem: Item {
        Label { height: parent.height; text: button.delivery.label ?? ""; font: Type.section; color: "#b3ffffff"; Accessible.ignored: true }
        Label { anchors.horizontalCenter: parent.horizontalCenter; height: parent.height; text: button.text; font: Type.title; color: "white"; Accessible.ignored: true }
    }
}
