pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One thing of the shop: what it costs, what it can do, and the way to have it.
Page {
    id: page
    required property string restaurantId
    required property string productId
    readonly property ProductController shop: ProductController {
        restaurantId: page.restaurantId
        productId: page.productId
        onCartWanted: page.openCart()
        onOffered: Routes.ask("ComebackSheet", {shop: page.shop}, null)
    }
    readonly property var product: shop.product
    readonly property bool wide: width >= Fit.expanded
    widest: 1180
    title: pane.contentY > heading.y + heading.height ? product.title : ""   // once it has left below
    actions: IconButton { icon.name: Icons.cart; text: "Cart"; count: page.shop.count; onClicked: page.openCart() }

    function openCart(): void { Navigation.push("ShopCartPage", {restaurantId}) }

    ProductGallery {
        anchors { top: parent.top; bottom: foot.top; margins: Space.large }
        x: Fit.margin(page.width, page.widest)
        width: page.width / 2 - x - 12
        visible: page.wide
        radius: 10
        shop: page.shop
    }
    ScrollPane {
        id: pane
        anchors { top: parent.top; bottom: foot.top }
        x: page.wide ? page.width / 2 : 0
        width: page.width - x
        margin: page.wide ? Space.large : Fit.margin(width)
        above: page.wide ? Space.large : 0
        below: Space.large
        spacing: Space.large
        ProductGallery { x: -pane.margin; width: page.width; height: Math.min(0.62 * width, 420); visible: !page.wide; shop: page.shop }
        Column {
            id: heading
            width: parent.width
            spacing: 6
            Flow {
                width: parent.width
                spacing: 6
                Fact { text: page.product.kindName }
                Fact { text: page.product.badge; tone: Tint.Success }
                Fact { text: page.product.trending ? "Trending" : ""; iconName: Icons.quick; tone: Tint.Warning }
                Fact { text: page.product.stock; tone: Tint.Warning }
            }
            Label { width: parent.width; wrapMode: Text.Wrap; text: page.product.title; font: Type.sheet; Accessible.role: Accessible.Heading }
            Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.product.subtitle; color: Colors.inkSoft }
            PriceLine { width: parent.width; price: page.product.price; before: page.product.before; off: page.product.off; font: Type.page }
            Label { width: parent.width; wrapMode: Text.Wrap; text: page.product.saving; font: page.product.saves ? Type.smallStrong : Type.smallText; color: page.product.saves ? Colors.brand : Colors.muted }
            Caption { visible: text !== ""; text: page.product.buyers }
        }
        ComebackCard { shop: page.shop }
        Column {
            width: parent.width
            visible: page.shop.offers.length > 0
            spacing: Space.small
            Repeater {
                model: page.shop.offers
                Rectangle {
                    id: offer
                    required property var modelData
                    width: parent?.width ?? 0
                    height: said.height + 24
                    radius: Size.radius
                    color: Colors.brandSoft
                    Icon { x: Space.medium; y: 13; name: offer.modelData.welcome ? Icons.gift : Icons.offers; size: 20; color: Colors.brandInk }
                    Column {
                        id: said
                        x: 42
                        y: 12
                        width: parent.width - x - Space.medium
                        Label { width: parent.width; wrapMode: Text.Wrap; text: offer.modelData.text; font: Type.smallStrong; color: Colors.brandInk }
                        Label { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(offer.modelData.detail); font: Type.caption; color: Colors.brandInk }
                    }
                }
            }
        }
        Row {                                // what holds for all of the shop
            id: sure
            width: parent.width
            Repeater {
                model: [{icon: Icons.delivery, text: "Free delivery", detail: "3–7 days"}, {icon: Icons.success, text: "Works with", detail: "Tillora"}, {icon: Icons.chat, text: "Updates on", detail: "WhatsApp"}]
                Column {
                    id: point
                    required property var modelData
                    width: sure.width / 3
                    spacing: 2
                    Icon { anchors.horizontalCenter: parent.horizontalCenter; name: point.modelData.icon; size: 22; color: Colors.inkSoft }
                    Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: point.modelData.text; font: Type.captionStrong }
                    Caption { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: point.modelData.detail }
                }
            }
        }
        Column {
            width: parent.width
            visible: page.shop.highlights.length > 0
            spacing: Space.small
            Divider { color: Colors.line }
            Label { text: "Highlights"; font: Type.section; Accessible.role: Accessible.Heading }
            Repeater { model: page.shop.highlights; Remark { required property string modelData; iconName: Icons.check; text: modelData; ink: Colors.inkSoft } }
        }
        Column {
            width: parent.width
            visible: page.shop.blocks.length > 0
            spacing: Space.small
            Label { text: "About this product"; font: Type.section; Accessible.role: Accessible.Heading }
            Repeater {
                model: page.shop.blocks
                Item {
                    id: block
                    required property var modelData
                    width: parent?.width ?? 0
                    height: told.height
                    Rectangle { x: 4; y: Type.lineHeight(told.font.pixelSize) / 2 - 2; width: 5; height: 5; radius: 3; visible: block.modelData.bullet; color: Colors.muted }
                    Label { id: told; x: block.modelData.bullet ? 20 : 0; width: parent.width - x; wrapMode: Text.Wrap; text: block.modelData.text; font: Type.text; color: Colors.inkSoft }
                }
            }
        }
        Column {
            width: parent.width
            visible: page.shop.specs.length > 0
            Label { text: "Specifications"; font: Type.section; Accessible.role: Accessible.Heading }
            Repeater {
                model: page.shop.specs
                Item {
                    id: fact
                    required property var modelData
                    width: parent?.width ?? 0
                    height: Math.max(name.height, value.height) + 20
                    Caption { id: name; y: 10; width: 120; wrapMode: Text.Wrap; text: fact.modelData.text; font: Type.smallText }
                    Label { id: value; x: 132; y: 10; width: parent.width - x; wrapMode: Text.Wrap; text: fact.modelData.value; font: Type.small }
                    Divider { anchors.bottom: parent.bottom }
                }
            }
        }
        Button { width: parent.width; quiet: true; text: "Questions? Talk to us"; onClicked: page.shop.ask() }
    }
    ActionBar {
        id: foot
        widest: page.wide ? page.widest : Fit.readable
        Row {
            id: ways
            readonly property real room: width - (stepper.visible ? stepper.width + spacing : 0) - spacing
            width: parent.width
            spacing: Space.small
            Stepper {
                id: stepper
                anchors.verticalCenter: parent.verticalCenter
                visible: page.product.inStock && !page.product.single
                text: page.shop.quantity
                label: page.product.title
                canLess: page.shop.quantity > 1
                canMore: page.shop.quantity < page.shop.most
                onLessWanted: --page.shop.quantity
                onMoreWanted: ++page.shop.quantity
            }
            Button {
                readonly property bool roomy: width > 130
                width: 0.46 * ways.room
                height: Size.action
                horizontalPadding: 4
                enabled: page.product.inStock
                icon.name: page.shop.added ? Icons.check : roomy ? Icons.cart : ""
                text: page.shop.added ? "Added" : roomy ? "Add to cart" : "Add"
                Accessible.name: page.shop.added ? "Added" : "Add to cart"
                onClicked: page.shop.add()
            }
            Button { width: 0.54 * ways.room; main: true; horizontalPadding: 4; enabled: page.product.inStock; text: enabled ? "Buy now" : "Out of stock"; onClicked: page.shop.buy() }
        }
    }
}
