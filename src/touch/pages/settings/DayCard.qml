import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One day of the week: from when to when the restaurant is open, or that it isn't.
Rectangle {
    id: card
    required property RestaurantSettingsController controller
    required property var day                // {day, name, open, opens, closes}
    width: parent?.width ?? 0
    height: Math.max(60, words.height + 20)
    radius: Size.radius
    color: day.open ? Colors.fill : Colors.raised
    border.width: day.open ? 0 : 1
    border.color: Colors.line
    Behavior on color { ColorAnimation { duration: Motion.reduced ? 0 : 180 } }
    Column {
        id: words
        x: Space.medium
        anchors.verticalCenter: parent.verticalCenter
        width: Math.min(96 * Type.scale, parent.width * 0.3)
        Label { width: parent.width; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 12; text: card.day.name; font: Type.smallStrong }
        Caption { text: card.day.open ? "Open" : "Closed" }
    }
    Row {
        anchors { right: knob.left; rightMargin: 2; verticalCenter: parent.verticalCenter }
        visible: card.day.open
        TextButton {
            horizontalPadding: 6
            text: ClockText.of(card.day.opens, card.controller.hours24)
            Accessible.name: `${card.day.name} opens ${text}`
            onClicked: Routes.ask("TimeSheet", {title: `${card.day.name} opens`, minutes: card.day.opens, hours24: card.controller.hours24}, minutes => card.controller.setOpens(card.day.day, minutes))
        }
        Label { height: parent.height; text: "–"; color: Colors.muted; Accessible.ignored: true }
        TextButton {
            horizontalPadding: 6
            text: ClockText.of(card.day.closes, card.controller.hours24)
            Accessible.name: `${card.day.name} closes ${text}`
            onClicked: Routes.ask("TimeSheet", {title: `${card.day.name} closes`, minutes: card.day.closes, hours24: card.controller.hours24}, minutes => card.controller.setCloses(card.day.day, minutes))
        }
    }
    Switch {
        id: knob
        anchors { right: parent.right; rightMargin: 4; verticalCenter: parent.verticalCenter }
        label: `${card.day.name} open`
        value: card.day.open
        onChanged: open => card.controller.setOpen(card.day.day, open)
    }
}
