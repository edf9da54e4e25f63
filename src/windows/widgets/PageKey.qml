import QtQuick

// A key of a page, which works while that shows and no dialog lies over it. Held down, it acts once.
Shortcut {
    required property Item page
    autoRepeat: false
    enabled: page.visible
}
