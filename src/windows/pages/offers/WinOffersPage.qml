pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The offers, discounts and charges of the restaurant, and the form of the chosen one.
FocusScope {
    id: page
    required property string restaurantId
    property OffersController offers: OffersController { restaurantId: page.restaurantId }
    property int kind: 0                 // offers, discounts, charges
    readonly property var shown: offers.kinds[kind]
    readonly property alias pages: both

    function openRule(ruleId: string): void {
        if (kind === 0)
            both.open("WinOfferForm", {restaurantId, ruleId})
        else
            both.open("WinAdjustmentForm", {restaurantId, ruleId, isCharge: kind === 2})
    }

    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        formWidth: 500
        Item {
            anchors { fill: parent; margins: Space.page; bottomMargin: 0 }
            WinPageHeader {
                id: header
                width: parent.width
                title: "Offers and charges"
                Button {
                    main: true
                    icon.name: Icons.add
                    text: page.shown.add
                    onClicked: page.openRule("")
                }
            }
            WinTabs {
                id: strip
                anchors { top: header.bottom; topMargin: Space.tiny }
                tabs: page.offers.kinds
                selected: page.kind
                onChanged: kind => page.kind = kind
            }
            Repeater {
                model: 3                 // a list for each kind: Qt would show a row of the kind before again
                CardList {
                    id: rules
                    required property int index
                    anchors { top: strip.bottom; topMargin: Space.large; bottom: parent?.bottom }
                    width: parent?.width ?? 0
                    focus: page.kind === index
                    visible: page.kind === index && page.shown.count > 0
                    model: page.offers.rules(index)
                    delegate: RuleRow {
                        selected: both.shown?.ruleId === ruleId
                        onClicked: page.openRule(ruleId)
                        onTurned: active => page.offers.setActive(page.kind, ruleId, active)
                    }
                }
            }
            ScrollPane {
                anchors { top: strip.bottom; topMargin: Space.large; bottom: parent.bottom }
                width: parent.width
                visible: page.shown.count === 0
                NoRules { kind: page.shown; onActed: page.openRule("") }
            }
        }
    }
}
