import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One thing of the shop. All cards are equally high, so that their prices and buttons stand in lines.
Pressable {
    id: card
    required property string productId
    required property string kind
    required property string title
    required property string picture
    required property string price
    required property string before
    required property string off
    required property string badge
    required property string hint
    required property bool warns
    required property bool trending
    required property bool inStock
    required property int quantity           // of them in the cart
    required property bool canMore
    required property int pictureHeight
    signal added()
    signal chosen(int quantity)
    text: title
    Accessible.description: `${price} ${inStock ? hint : "Out of stock"}`
    background: Rectangle { radius: 8; color: card.down ? Colors.fill : Colors.raised; border.color: Colors.line }
    ProductPicture { x: 1; y: 1; width: parent.width - 2; height: card.pictureHeight; radius: 7; kind: card.kind; url: card.picture; opacity: card.inStock ? 1 : 0.4 }
    Flow {
        x: 8
        y: 8
        width: parent.width - 2 * x
        spacing: 4
        Tag { text: card.off; tone: Tint.Success }
        Tag { text: card.badge }
    }
    Tag { x: 8; y: card.pictureHeight - height - 6; text: card.trending ? "Trending" : ""; iconName: Icons.quick; tone: Tint.Warning }
    Column {
        x: 10
        y: card.pictureHeight + 9
        width: parent.width - 20
        Label {
            width: parent.width
            height: 2 * Type.lineHeight(font.pixelSize)
            verticalAlignment: Text.AlignTop
            wrapMode: Text.Wrap
            maximumLineCount: 2
            text: card.title
            font: Type.smallStrong
            Accessible.ignored: true
        }
        Item { width: 1; height: 4 }
        PriceLine { width: parent.width; height: Type.lineHeight(Type.section.pixelSize); price: card.price; before: card.before }
        FittedLabel { width: parent.width; minimumPixelSize: 10; text: card.inStock ? card.hint : "Out of stock"; font: Type.hint; color: card.warns || !card.inStock ? Colors.warning : Colors.brand }
    }
    ActionTile {
        anchors { bottom: parent.bottom; bottomMargin: 10 }
        x: 10
        width: parent.width - 20
        height: Size.target
        visible: card.quantity === 0
        enabled: card.inStock
        icon.name: card.inStock ? Icons.add : ""
        text: "Add"
        Accessible.description: card.title
        onClicked: card.added()
    }
    Stepper {
        anchors { bottom: parent.bottom; bottomMargin: 10 }
        x: 10
        width: parent.width - 20
        visible: card.quantity > 0
        text: card.quantity
        label: card.title
        isLast: card.quantity === 1
        canMore: card.canMore
        onLessWanted: card.chosen(card.quantity - 1)
        onMoreWanted: card.chosen(card.quantity + 1)
        MouseArea { z: -1; anchors.fill: parent }            // where "Add" was, a second tap must not open the card
    }
    FocusRing { shown: card.visualFocus; around: 8 }
}
