pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The restaurant's website: its address, what guests can do there, and the codes that lead to it.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    property WebsiteController site: WebsiteController { restaurantId: page.restaurantId }
    readonly property bool isNamed: site.name !== ""
    title: "QR menu website"

    Column {
        width: parent.width
        visible: page.site.loading
        topPadding: 80
        spacing: Space.medium
        ProgressRing { anchors.horizontalCenter: parent.horizontalCenter; visible: page.site.loading }
        Label { anchors.horizontalCenter: parent.horizontalCenter; text: "Loading your website"; color: WinPalette.textSecondary }
    }
    Column {
        width: parent.width
        visible: !page.site.loading
        SiteNameCard { site: page.site }
        WinSettingsSection { text: "Guests" }
        WinSettingsGroup {
            Repeater {
                model: page.site.switches
                WinToggleTile {
                    required property var modelData
                    enabled: modelData.enabled
                    nested: modelData.key === "run"
                    compact: true
                    title: modelData.title
                    subtitle: modelData.subtitle
                    value: modelData.on
                    onChanged: on => page.site.turn(modelData.key, on)
                }
            }
            WinSettingTile {
                visible: page.site.takesRatings
                nested: true
                compact: true
                title: "Google review link"
                subtitle: page.site.reviewLink || "Happy guests are sent here after rating"
                trailing: Button { text: page.site.reviewLink === "" ? "Add" : "Change"; onClicked: page.site.editReviewLink() }
            }
        }
        WinNote { text: page.isNamed ? "What guests can do from your website and table QRs." : "Claim a website name first." }
        Column {
            width: parent.width
            visible: page.isNamed
            WinSettingsSection { text: "Table QR codes" }
            WinNote { topPadding: 0; bottomPadding: Space.medium; text: "Each opens the menu for that table only. Codes use a random key, so a guest cannot reach another table by changing the link, and renaming keeps them working." }
            WinTileGrid {
                id: grid
                tileWidth: 120
                tileHeight: 120
                Repeater {
                    model: page.site.codes
                    QrTile {
                        required property var modelData
                        width: grid.share
                        height: grid.tileHeight
                        name: modelData.name
                        section: modelData.section
                        onClicked: page.site.showCode(modelData.tableId)
                    }
                }
            }
            WinNote { topPadding: Space.medium; visible: page.site.codes.length === 1; text: "Add tables on the Tables tab first." }
            WinNote { topPadding: Space.medium; text: "Click a code to copy its link, share it as a picture, or make a new code (the old printed one stops working)." }
        }
    }
}
