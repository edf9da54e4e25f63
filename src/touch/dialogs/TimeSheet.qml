pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks for a time of day: one tap for the hour, one for the minutes.
Sheet {
    id: sheet
    required property int minutes            // after midnight
    property bool hours24: false
    property int at: minutes
    readonly property int hour: Math.floor(at / 60)
    readonly property bool afternoon: hour >= 12
    signal answered(var minutes)
    confirmLabel: "Set"
    onConfirmed: {
        answered(at)
        accept()
    }

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        height: 64
        spacing: Space.small
        IconButton { anchors.verticalCenter: parent.verticalCenter; icon.name: Icons.minus; text: "A minute earlier"; onClicked: sheet.at = (sheet.at + 1439) % 1440 }
        Label {
            width: Math.min(240, sheet.width - 160)
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            fontSizeMode: Text.HorizontalFit
            text: ClockText.of(sheet.at, sheet.hours24)
            font: Type.figure
        }
        IconButton { anchors.verticalCenter: parent.verticalCenter; icon.name: Icons.add; text: "A minute later"; onClicked: sheet.at = (sheet.at + 1) % 1440 }
    }
    SegmentedTabs {
        visible: !sheet.hours24
        options: [{value: false, text: "AM"}, {value: true, text: "PM"}]
        selected: sheet.afternoon
        onChanged: value => sheet.at = sheet.at % 720 + (value ? 720 : 0)
    }
    ChoiceGrid {
        label: "Hour"
        values: sheet.hours24 ? Array.from({length: 24}, (none, i) => i) : [12, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]
        selected: sheet.hours24 ? sheet.hour : sheet.hour % 12 || 12
        onPicked: value => sheet.at = sheet.at % 60 + 60 * (sheet.hours24 ? value : value % 12 + (sheet.afternoon ? 12 : 0))
    }
    ChoiceGrid {
        label: "Minutes"
        digits: 2
        values: Array.from({length: 12}, (none, i) => 5 * i)
        selected: sheet.at % 60
        onPicked: value => sheet.at = 60 * sheet.hour + value
    }
}
