import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// A question over the page, which waits meanwhile. Enter and the main button say `confirmed`; the page then does what was
// asked and closes the dialog. Escape and Cancel close it.
T.Dialog {
    id: dialog
    property string confirmLabel: "Save"
    property string confirmKey           // shown on its button
    property string cancelLabel: "Cancel"
    property string removeLabel          // of a button that deletes what it is about
    property bool danger: false
    property bool canConfirm: true
    property bool enterConfirms: true    // by itself; a button with the focus is pressed by it anyhow
    property int maximumWidth: 368
    property real maximumHeight: Infinity
    signal confirmed()
    signal removed()
    readonly property Item window: T.Overlay.overlay
    property bool byKeyboard: false      // whoever asked sees the ring again when it closes
    readonly property real room: (window?.height ?? 0) - 2 * Space.page
    readonly property real needed: Math.min(implicitHeight, maximumHeight, room)
    property real held: 0                // once it shows it gets no lower, and its top stays: nothing moves away from the pointer
    property real top: -1                // then
    readonly property Connections arrival: Connections {
        target: dialog.opened && dialog.top < 0 ? dialog.window.Window.window : null
        function onFrameSwapped(): void {                            // all of it has found its place
            dialog.held = dialog.needed
            dialog.top = dialog.centre()
        }
    }
    readonly property BarcodeListener scanner: BarcodeListener {}    // its Enter must not answer
    x: Math.round(((window?.width ?? 0) - width) / 2)
    y: top < 0 ? centre() : Math.min(top, room + Space.page - height)
    width: Math.min(maximumWidth, (window?.width ?? 0) - 2 * Space.page)
    height: Math.min(Math.max(needed, held), room)
    implicitHeight: implicitHeaderHeight + implicitContentHeight + implicitFooterHeight + topPadding + bottomPadding
    horizontalPadding: Space.page
    topPadding: title === "" ? Space.page : Space.medium
    bottomPadding: Space.page
    modal: true
    focus: true
    closePolicy: T.Popup.CloseOnEscape
    onAboutToShow: {
        byKeyboard = behind()?.visualFocus ?? false
        parent = window                  // where it stands doesn't hang on who asked
    }
    onNeededChanged: if (top >= 0) held = Math.max(held, needed)
    onRoomChanged: if (top >= 0) top = centre()
    onClosed: {
        held = 0
        top = -1
        if (byKeyboard && behind())
            behind().focusReason = Qt.TabFocusReason
    }

    function centre(): real { return Math.round(Space.page + (room - height) / 2) }
    function behind(): T.Control { return parent?.Window.activeFocusItem as T.Control }
    function confirm(event: KeyEvent): void {
        const isPlain = !event.isAutoRepeat && !(event.modifiers & ~Qt.KeypadModifier)     // a held key must not answer
        if (canConfirm && enterConfirms && confirmLabel !== "" && isPlain)
            confirmed()
    }

    header: DialogHead { title: dialog.title }
    contentItem: FocusScope {
        focus: true
        Keys.forwardTo: [dialog.scanner]
        Keys.onReturnPressed: event => dialog.confirm(event)
        Keys.onEnterPressed: event => dialog.confirm(event)
    }
    footer: DialogButtons {
        confirmLabel: dialog.confirmLabel
        confirmKey: dialog.confirmKey
        cancelLabel: dialog.cancelLabel
        removeLabel: dialog.removeLabel
        onRemoved: dialog.removed()
        danger: dialog.danger
        canConfirm: dialog.canConfirm
        onConfirmed: dialog.confirmed()
        onCancelled: dialog.reject()
    }
    background: CardSurface {
        Shadow { radius: 8; blur: 24 }
    }
    T.Overlay.modal: Dimmer { margin: dialog.x } // qmllint disable unqualified
    // It closes at once, without an animation, and gives the focus back: what is typed next belongs to the page.
    enter: Transition {
        NumberAnimation { property: "opacity"; from: 0; to: 1; duration: Motion.move; easing.type: Easing.OutCubic }
    }
}
