import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// Lies over all pages and dialogs while the till is locked. They stay as they were; nothing but the lock hears keys, clicks or the
// scanner.
T.Popup {
    id: cover
    readonly property LockGate gate: LockGate {}
    readonly property bool locked: gate.locked
    parent: T.Overlay.overlay
    width: parent?.width ?? 0
    height: parent?.height ?? 0
    z: 1000                              // also over what opens later
    modal: true
    focus: true
    closePolicy: T.Popup.NoAutoClose
    visible: locked
    T.Overlay.modal: null
    onLockedChanged: {
        if (locked)
            page.setSource(Navigation.fileOf("LockPage"), {gate})        // each time afresh
        else
            page.source = ""
    }
    FocusScope {
        id: place
        anchors.fill: parent
        objectName: "lock"               // questions of its own show above it
        focus: true
        onActiveFocusChanged: if (!activeFocus && cover.locked) refocus.start()
        Loader {
            id: page
            anchors.fill: parent
            focus: true
        }
    }
    Timer { id: refocus; interval: 0; onTriggered: cover.takeFocus() }
    // A dialog that opened beneath it may have taken the keyboard.
    function takeFocus(): void {
        const focused = place.Window.activeFocusItem
        for (let item = focused; item; item = item.parent) {
            if (item.z > z)
                return                   // a question of the lock
        }
        if (locked)
            place.forceActiveFocus()
    }
}
