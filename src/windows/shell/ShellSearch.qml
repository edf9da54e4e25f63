import QtQuick
import Tillora.Kit
import Tillora.Windows

// Finds pages and settings by their names.
TextField {
    id: box
    required property ShellController controller
    readonly property var found: {
        const query = text.trim().toLowerCase()
        return (controller?.searchEntries ?? []).filter(entry => entry.title.toLowerCase().includes(query))
    }
    implicitWidth: 460
    label: "Search pages and settings"
    placeholderText: label
    icon: Icons.search
    key: WinShellScope.page?.find ? "Ctrl+E" : "Ctrl+F"

    function choose(entry: var): void {
        if (!entry)
            return
        text = ""
        focus = false
        entry.setting === "" ? controller.go(entry.destination) : controller.openSetting(entry.setting)
    }

    onTextEdited: list.current = 0
    onAccepted: choose(found[list.current])
    Keys.onDownPressed: list.move(1)
    Keys.onUpPressed: list.move(-1)
    Keys.onEscapePressed: {
        text = ""
        focus = false
    }
    Shortcut {
        sequence: "Ctrl+E"
        onActivated: box.forceActiveFocus(Qt.ShortcutFocusReason)
    }
    Shortcut {
        sequence: "Ctrl+F"
        onActivated: WinShellScope.page?.find ? WinShellScope.page.find() : box.forceActiveFocus(Qt.ShortcutFocusReason)
    }
    SuggestionList {
        id: list
        visible: box.activeFocus
        entries: box.found.length > 0 ? box.found.map(entry => ({text: entry.title, trailing: entry.kind})) : [{text: "No matches", isNone: true}]
        onChosen: index => box.choose(box.found[index])
    }
}
