pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// On which printer the KOTs of each station come out.
Column {
    id: list
    required property KotRoutingController routing
    signal printerWanted()
    width: parent?.width ?? 0
    spacing: Space.medium
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: list.routing.hasPrinters ? "Each kitchen station sends its KOTs to one printer. Tap a station to change it."
                                       : "Add a printer first. Until then, kitchen tickets do not print."
    }
    AddPrinter {
        visible: !list.routing.hasPrinters
        text: "Add KOT printer"
        help: "Kitchen tickets for the stations you choose"
        onClicked: list.printerWanted()
    }
    Box {
        visible: list.routing.hasPrinters
        Repeater {
            model: list.routing.routes
            Entry {
                id: route
                required property var modelData
                text: modelData.name
                detail: modelData.detail
                leads: false
                ruled: false
                onClicked: Routes.ask("PrinterSheet", {title: `${modelData.name} KOTs`, subtitle: "Choose the printer they print on", options: list.routing.choicesFor(modelData.id),
                                                       selected: list.routing.printerFor(modelData.id)}, printer => list.routing.route(modelData.id, printer))
                Tag { text: route.modelData.printer; tone: route.modelData.tone; font: Type.smallStrong; margin: 6; maximumWidth: 160 }
            }
        }
    }
}
