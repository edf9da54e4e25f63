import QtQuick

// Between the groups of a Paper.
PaperText {
    topPadding: 10
    bottomPadding: 10
    faint: true
    elide: Text.ElideNone
    text: "-".repeat(Math.floor(width / 7.2))
    Accessible.ignored: true
}
