pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The shop's offers and products. Cards come and go as one scrolls. Pulled down, it fetches what is new.
GridView {
    id: grid
    required property ShopController shop
    required property real margin            // beside it, where the kinds may scroll to
    required property int columns
    readonly property int gap: Space.medium
    readonly property int pictureHeight: Math.round((columns > 2 ? 165 : 125) * Type.scale)       // signs lie on it
    signal opened(string productId)
    x: margin
    width: (parent?.width ?? 0) - 2 * margin + gap
    topMargin: head.height
    bottomMargin: foot.height
    cellWidth: width / columns
    cellHeight: pictureHeight + 2 * Type.lineHeight(Type.smallStrong.pixelSize) + Type.lineHeight(Type.section.pixelSize) + Type.lineHeight(Type.hint.pixelSize) + Size.target + 35 + gap
    boundsBehavior: Flickable.DragOverBounds
    flickableDirection: Flickable.VerticalFlick
    T.ScrollBar.vertical: ScrollBar {}
    onDraggingChanged: if (!dragging && verticalOvershoot < -70) shop.refresh()
    property real headBefore: 0
    onTopMarginChanged: {                    // who has scrolled down stays there
        if (!moving && contentY <= originY - headBefore)
            contentY = originY - topMargin
        headBefore = topMargin
    }
    model: shop.products
    delegate: ProductCard {
        width: grid.cellWidth - grid.gap
        height: grid.cellHeight - grid.gap
        pictureHeight: grid.pictureHeight
        onAdded: grid.shop.add(productId)
        onChosen: quantity => grid.shop.setQuantity(productId, quantity)
        onClicked: grid.opened(productId)
    }
    Column {
        id: head
        parent: grid.contentItem
        y: grid.originY - height
        width: grid.width - grid.gap
        topPadding: Space.medium
        bottomPadding: Space.medium
        spacing: Space.medium
        ShopOffers { visible: grid.shop.offers.length > 0; model: grid.shop.offers; onOpened: offerId => grid.shop.openOffer(offerId) }
        Chips { visible: grid.shop.kinds.length > 0; margin: grid.margin; options: Array.from(grid.shop.kinds); selected: grid.shop.kind; onChanged: kind => grid.shop.kind = kind }
        EmptyState { visible: grid.shop.isEmpty; icon: Icons.store; title: "Nothing here yet."; message: "New printers and rolls are on their way." }
    }
    Caption {
        id: foot
        parent: grid.contentItem
        y: grid.originY + Math.ceil(grid.count / grid.columns) * grid.cellHeight
        width: head.width
        bottomPadding: Space.large
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: Fit.parts("Free delivery across India · Tested with Tillora · Updates on WhatsApp")
    }
}
