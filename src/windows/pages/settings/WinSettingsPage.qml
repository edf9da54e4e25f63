import QtQuick
import Tillora.Kit
import Tillora.Windows

// All settings of the restaurant and of this computer: their list at the left, the chosen one beside it.
FocusScope {
    id: page
    required property string restaurantId
    readonly property ShellController shell: WinShellScope.controller
    readonly property PageStack pages: areas.stack

    Item {
        id: column
        width: 300
        height: parent.height
        Label {
            id: title
            x: Space.page
            y: 24
            text: "Settings"
            font: Type.figure
            Accessible.role: Accessible.Heading
        }
        PlaceList {
            anchors { fill: parent; margins: Space.small; topMargin: title.y + title.height + Space.small }
            focus: true
            model: page.shell?.settings
            current: page.shell?.setting ?? ""
            onChosen: setting => page.shell.openSetting(setting)
        }
    }
    Divider {
        x: column.width
        height: parent.height
        vertical: true
    }
    PlaceStacks {
        id: areas
        anchors { fill: parent; leftMargin: column.width + 1 }
        places: page.shell?.settings ?? null
        current: page.shell?.setting ?? ""
        restaurantId: page.restaurantId
    }
}
