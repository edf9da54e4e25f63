pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Which of the dishes that are ready go out now.
Sheet {
    id: sheet
    required property TicketBoard tickets
    property var choice: ({lines: []})       // see TicketBoard::serving
    property var picked: []                  // line ids
    readonly property int count: choice.lines.length
    readonly property string verb: choice.handsOver ? "Hand over" : "Serve"
    title: choice.handsOver ? "Hand over" : "Mark served"
    subtitle: [choice.title, choice.detail].filter(part => part).join(" · ")
    confirmIcon: Icons.served
    confirmLabel: picked.length === 0 ? "Pick items" : picked.length === count ? `${verb} all ${count}` : `${verb} ${picked.length} of ${count}`
    canConfirm: picked.length > 0
    onConfirmed: {
        accept()
        tickets.serveLines(choice.ticketId, picked.length === count ? [] : picked)
    }

    function ask(which: var): void {
        choice = which
        picked = which.lines.map(line => line.lineId)
        open()
    }

    actions: TextButton {
        text: sheet.picked.length === sheet.count ? "Clear" : "Select all"
        onClicked: sheet.picked = sheet.picked.length === sheet.count ? [] : sheet.choice.lines.map(line => line.lineId)
    }
    Repeater {
        model: sheet.choice.lines
        Entry {
            id: dish
            required property var modelData
            readonly property bool isPicked: sheet.picked.includes(modelData.lineId)
            x: -Space.large
            width: sheet.width - 2 * Space.page + 2 * Space.large
            text: modelData.text
            detail: modelData.detail
            leads: false
            Accessible.role: Accessible.CheckBox
            Accessible.checked: isPicked
            onClicked: sheet.picked = isPicked ? sheet.picked.filter(id => id !== modelData.lineId) : [...sheet.picked, modelData.lineId]
            Rectangle {
                width: 24
                height: 24
                radius: 5
                color: dish.isPicked ? Colors.action : "transparent"
                border.width: dish.isPicked ? 0 : 1.5
                border.color: Colors.edge
                Icon { anchors.centerIn: parent; visible: dish.isPicked; name: Icons.check; size: 16; color: "white" }
            }
        }
    }
}
