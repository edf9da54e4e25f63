pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The delivery apps whose orders are keyed in here, and what they still owe.
Page {
    id: page
    required property string restaurantId
    property PlatformsController controller: PlatformsController { restaurantId: page.restaurantId }
    title: "Online orders"
    tinted: true

    function open(platformId: string, suggestion: string): void { Routes.ask("PlatformSheet", {restaurantId, platformId, suggestion}, () => {}) }

    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 720, Space.large)
        above: Space.large
        below: Space.large
        spacing: Space.medium
        Rectangle {
            width: parent.width
            height: sum.height + 32
            visible: !page.controller.isEmpty
            radius: 8
            color: Colors.band
            Column {
                id: sum
                x: Space.large
                y: 16
                width: parent.width - 2 * x
                spacing: 2
                Label { text: "Platforms owe you"; font: Type.small; color: "#a9c4b4" }
                Label { width: parent.width; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 20; text: page.controller.owed; font: Type.figure; color: "white" }
                Label { width: parent.width; wrapMode: Text.Wrap; text: page.controller.owedBy; font: Type.small; color: "#a9c4b4" }
            }
        }
        Button {
            width: parent.width
            visible: page.controller.payoutAccount !== ""
            icon.name: Icons.bank
            text: "Payout landed? Move it to bank"
            onClicked: Routes.ask("MoneyEntrySheet", {restaurantId: page.restaurantId, mode: MoneyEntryForm.Transfer, accountId: page.controller.payoutAccount}, () => {})
        }
        SectionRule { visible: !page.controller.isEmpty; text: "Platforms"; Caption { text: "Tap to edit terms" } }
        Box {
            visible: !page.controller.isEmpty
            Repeater {
                model: page.controller.platforms
                Entry {
                    id: app
                    required property string platformId
                    required property string name
                    required property string brand
                    required property string terms
                    required property string owed
                    required property bool hidden
                    text: name
                    detail: terms
                    tag: hidden ? "HIDDEN" : ""
                    dimmed: hidden
                    ruled: false
                    onClicked: page.open(platformId, "")
                    start: PlatformMark { name: app.name; brand: app.brand; hidden: app.hidden }
                    Label { anchors.verticalCenter: parent?.verticalCenter; text: app.owed; font: app.hidden ? Type.small : Type.strong; color: app.hidden ? Colors.muted : Colors.ink }
                }
            }
        }
        Repeater {
            model: page.controller.isEmpty ? page.controller.suggestions : []
            KnownPlatform {
                onClicked: page.open("", modelData.name)
            }
        }
        Rectangle {
            width: parent.width
            height: words.height + 24
            radius: Size.radius
            color: Colors.fill
            Icon { x: 14; y: 14; name: Icons.info; size: 17; color: Colors.muted }
            Label {
                id: words
                x: 40
                y: 12
                width: parent.width - x - 14
                wrapMode: Text.Wrap
                text: (page.controller.isEmpty ? "Add Swiggy, Zomato or any other app, then key their orders in on a Delivery bill. Tillora marks prices up, works out the commission and fees, and keeps what each app owes you in its own account."
                                              : "Key platform orders in on a Delivery bill. Each platform keeps its own account, so its balance is what it still owes you.") + " " + page.controller.afterPayout
                font: Type.smallText
                color: Colors.muted
            }
        }
    }
    ActionBar {
        id: foot
        Button {
            width: parent.width
            main: true
            icon.name: Icons.add
            text: "Add platform"
            onClicked: page.open("", "")
        }
    }
}
