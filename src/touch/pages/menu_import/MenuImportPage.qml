import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// A whole menu at once: from photos, a file or pasted rows. Once it is on the menu this screen is done.
FocusScope {
    id: page
    required property string restaurantId
    readonly property bool wide: width >= Fit.expanded
    property var pasted: ({})                // fromChat: text, for who comes back to correct it
    readonly property int margin: wide ? 32 : Fit.margin(width, Fit.readable, Space.large)
    focus: true

    MenuImportController {
        id: hub
        restaurantId: page.restaurantId
        onColumnsWanted: table => Navigation.push("ColumnMatchPage", {table, chosen: columns => hub.readTable(table, columns)})
        onMenuFound: found => Navigation.push("MenuReviewPage", {restaurantId: page.restaurantId, found, whenLeft: imported => page.arrive(imported)})
        onScanWanted: scanId => Navigation.push("MenuScanPage", {restaurantId: page.restaurantId, scanId, whenLeft: result => page.arrive(result === "imported")})
        onPasteWanted: text => page.paste(false, text)
        onFileRefused: (fileName, excel, help) => Navigation.push("ImportFileProblemPage", {fileName, help, again: () => hub.pickFile(excel)})
    }

    function arrive(imported: bool): void {
        if (imported)
            Navigation.pop()
        else
            hub.loadLatest()
    }
    function paste(fromChat: bool, text: string): void {
        const taken = (table, text) => {
            pasted[fromChat] = text
            hub.readPasted(table, fromChat)
        }
        Navigation.push("MenuPastePage", {fromChat, text, taken})
    }

    Rectangle { anchors.fill: parent; color: Colors.surface }
    PhotoPanel {
        id: side
        width: Math.round(parent.width * 5 / 11)
        height: parent.height
        visible: page.wide
        margin: page.margin
        onPhotosWanted: page.choosePhotos()
    }
    ScrollPane {
        anchors { fill: parent; leftMargin: page.wide ? side.width : 0 }
        below: Space.page
        spacing: Space.page
        PhotoPanel {
            width: parent.width
            visible: !page.wide
            margin: page.margin
            onPhotosWanted: page.choosePhotos()
        }
        Item { width: 1; height: Space.tiny; visible: page.wide }
        ImportSources {
            x: page.margin
            width: parent.width - 2 * x
            imports: hub
            hasKeys: page.wide
            onPasteWanted: fromChat => page.paste(fromChat, page.pasted[fromChat] ?? "")
        }
    }
    function choosePhotos(): void {
        Navigation.push("MenuPhotosPage", {restaurantId, whenLeft: imported => page.arrive(imported)})
    }
    Shortcut {
        sequences: ["Ctrl+V", "Meta+V"]
        enabled: page.visible && Routes.questions === 0
        autoRepeat: false
        onActivated: hub.pasteCopied()
    }
}
