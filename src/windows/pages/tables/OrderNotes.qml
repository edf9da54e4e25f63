import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What a table has in all, for whom, and what everybody should mind.
Column {
    id: notes
    required property TableController order
    spacing: Space.tiny
    Caption {
        width: parent.width
        wrapMode: Text.Wrap
        text: [...notes.order.facts, ...(notes.order.hasStages ? ["click an item to change its kitchen stage"] : [])].join(" · ")
    }
    WinIconLabel {
        width: Math.min(implicitWidth, parent.width)
        visible: label !== ""
        icon: Icons.customer
        iconColor: WinPalette.textSecondary
        label: notes.order.customer
    }
    WinIconLabel {
        width: Math.min(implicitWidth, parent.width)
        visible: label !== ""
        icon: Icons.note
        label: notes.order.note
        color: WinPalette.accentText
    }
}
