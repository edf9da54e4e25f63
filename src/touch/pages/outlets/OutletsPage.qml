pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// All restaurants of one owner: what they have in common. Pulled down, it asks again.
Page {
    id: page
    required property string restaurantId
    property OutletsController chain: OutletsController { restaurantId: page.restaurantId }
    title: "Outlets"
    tinted: true
    ScrollPane {
        anchors.fill: parent
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.chain.refresh()
        Box {
            Repeater {
                model: [
                    {page: "OutletReportPage", icon: Icons.reports, text: "Combined reports", detail: "Sales, payments and dishes of every outlet, side by side"},
                    {page: "SharedMenuPage", icon: Icons.menu, text: "Shared menu", detail: page.chain.sharedMenu},
                    {page: "TransfersPage", icon: Icons.move, text: "Stock transfers", detail: "Send stock between outlets, and requests to the kitchen"}]
                Entry {
                    required property var modelData
                    iconName: modelData.icon
                    text: modelData.text
                    detail: modelData.detail
                    ruled: false
                    onClicked: Navigation.push(modelData.page, {restaurantId: page.restaurantId})
                }
            }
        }
        SectionLabel { topPadding: Space.small; text: "Central kitchens" }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "A central kitchen prepares gravies, bases and other prepped items for the outlets. Outlets request stock from it, and it records production from prep recipes (Inventory → Production)." }
        Caption { visible: page.chain.loading && outlets.count === 0; text: "Loading…" }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.chain.error; color: Colors.danger }
        Box {
            visible: outlets.count > 0
            Repeater {
                id: outlets
                model: page.chain.outlets.length         // the same switches go on
                SwitchRow {
                    required property int index
                    readonly property var outlet: page.chain.outlets[index] ?? {id: "", text: "", help: "", kitchen: false}
                    enabled: !page.chain.saving
                    text: outlet.text
                    help: Fit.parts(outlet.help)
                    value: outlet.kitchen
                    onChanged: value => page.chain.setKitchen(outlet.id, value)
                }
            }
        }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "Outlets are the restaurants you own. Add one from the restaurant switcher. Stock moving between two outlets with different GSTINs needs a tax invoice; the same GSTIN travels on a delivery challan." }
    }
}
