pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// The charges, discounts and offers of the restaurant.
Page {
    id: page
    required property string restaurantId
    property OffersController offers: OffersController { restaurantId: page.restaurantId }
    readonly property var kinds: Array.from(offers.kinds).reverse()
    property int tab: 0                      // its place among the kinds
    readonly property real margin: Fit.margin(width, 720, Space.large)
    title: "Offers and charges"

    function openRule(kind: int, ruleId: string): void {
        if (kind === 0)
            Navigation.push("OfferPage", {restaurantId, ruleId})
        else
            Navigation.push("AdjustmentPage", {restaurantId, ruleId, isCharge: kind === 2})
    }

    SegmentedTabs {
        id: strip
        x: page.margin
        y: Space.small
        width: parent.width - 2 * x
        plain: true
        options: page.kinds
        selected: page.kinds[page.tab].value
        onChanged: value => page.tab = page.kinds.findIndex(kind => kind.value === value)
    }
    Item {
        anchors { top: strip.bottom; topMargin: Space.medium; bottom: foot.top }
        width: parent.width
        clip: true
        DragHandler {                        // a finger turns to the next kind
            property real away: 0
            target: null
            yAxis.enabled: false
            onTranslationChanged: if (active) away = translation.x
            onActiveChanged: {
                if (!active && Math.abs(away) > 60)
                    page.tab = Math.max(0, Math.min(page.tab - Math.sign(away), 2))
                away = 0
            }
        }
        Repeater {
            model: 3
            Slide {
                id: slide
                readonly property var kind: page.kinds[index]
                current: page.tab
                ScrollPane {
                    anchors.fill: parent
                    margin: page.margin
                    below: Space.large
                    spacing: 10
                    Repeater {
                        model: page.offers.rules(2 - slide.index)
                        RuleCard {
                            onClicked: page.openRule(slide.kind.value, ruleId)
                            onTurned: active => page.offers.setActive(slide.kind.value, ruleId, active)
                        }
                    }
                    Card {
                        visible: slide.kind.count === 0
                        EmptyState {
                            icon: slide.kind.icon
                            title: slide.kind.title
                            message: slide.kind.message
                            examples: slide.kind.examples
                        }
                    }
                }
            }
        }
    }
    ActionBar {
        id: foot
        Button {
            width: parent.width
            main: true
            icon.name: Icons.add
            text: page.kinds[page.tab].add
            onClicked: page.openRule(page.kinds[page.tab].value, "")
        }
    }
}
