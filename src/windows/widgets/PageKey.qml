import QtQuick

// A key of a page, which works while that shows and no dialog lies over it. Held down, it acts once. Nor does it act again before
// somebody can have seen what it did: "Print bill" has become "Reprint bill".
Shortcut {
    id: key
    required property Item page
    readonly property Timer rest: Timer { interval: 400 }
    autoRepeat: false
    enabled: page.visible && !rest.running
    onActivated: rest.start()
}
