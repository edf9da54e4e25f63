pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// An owner's code for others, and what it earned. The code stands at the top, "Share" under the thumb.
Page {
    id: page
    required property string restaurantId
    readonly property ReferEarnController partner: ReferEarnController { restaurantId: page.restaurantId }
    readonly property bool wide: width >= Fit.expanded
    title: "Refer & Earn"
    tinted: true
    widest: wide ? 1200 : Fit.readable
    Caption { anchors.centerIn: parent; visible: !page.partner.known && page.partner.error === ""; text: "Loading…" }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: !page.partner.known && page.partner.error !== ""
        icon: Icons.gift
        title: page.partner.error
        action: "Try again"
        onActionWanted: page.partner.retry()
    }
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: page.partner.known
        margin: Fit.margin(width, page.widest)
        above: Space.medium
        below: Space.large
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.partner.load()
        Item {
            width: parent.width
            height: Math.max(first.height, second.y + second.height)
            Column {
                id: first
                width: page.wide ? (parent.width - Space.large) / 2 : parent.width
                spacing: Space.medium
                ReferralCode { partner: page.partner }
                ReferralWallet { partner: page.partner }
                Card {
                    title: "How it works"
                    StepList { steps: page.partner.rules }
                }
                Box {
                    visible: page.partner.canAddCode
                    Entry { iconName: Icons.gift; text: "Have a referral code?"; ruled: false; onClicked: page.partner.addCode() }
                }
                Caption { width: parent.width; visible: text !== ""; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: page.partner.referredBy }
            }
            Column {
                id: second
                x: page.wide ? first.width + Space.large : 0
                y: page.wide ? 0 : first.height + Space.medium
                width: first.width
                spacing: Space.medium
                SectionRule { text: `People you referred · ${page.partner.referrals.length}` }
                Box {
                    visible: page.partner.referrals.length > 0
                    Repeater { model: page.partner.referrals; ReferralEntry { required property var modelData; referral: modelData } }
                }
                Card {
                    visible: page.partner.referrals.length === 0
                    Remark { iconName: Icons.customers; ink: Colors.muted; text: "No one yet. When an owner signs up with your link or code, they show up here." }
                }
                Card {
                    title: "History"
                    Repeater { model: page.partner.history; LedgerEntry { required property var modelData; entry: modelData } }
                    Remark { visible: page.partner.history.length === 0; iconName: Icons.history; ink: Colors.muted; text: "Your earnings and withdrawals show up here." }
                }
            }
        }
    }
    ActionBar {
        id: foot
        visible: page.partner.known
        Button { width: parent.width; main: true; icon.name: Icons.share; text: "Share"; onClicked: page.partner.share() }
    }
}
