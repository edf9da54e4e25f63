import Tillora.Kit
import Tillora.Windows

// Reports every edit; Escape empties it.
TextField {
    id: box
    signal changed(string text)
    label: placeholderText
    placeholderText: "Search"
    implicitWidth: 280
    icon: Icons.search
    clearable: true
    onTextEdited: changed(text)
}
