import QtQuick
import Tillora.Kit
import Tillora.Windows

// Finds dishes with each letter. Escape empties it and gives the keys back to the page.
TextField {
    id: field
    required property CounterMenu menu
    label: "Search dishes"
    placeholderText: label
    icon: Icons.search
    key: "F2"
    clearable: true
    clearLabel: "Clear search"
    text: menu.search
    onTextEdited: menu.find(text)
    Keys.onEscapePressed: event => { if (event.accepted) focus = false }      // it had a text
}
