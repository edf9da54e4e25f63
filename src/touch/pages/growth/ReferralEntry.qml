import QtQuick
import Tillora.Kit
import Tillora.Touch

// An owner who came with the code, and what that has earned so far.
Entry {
    id: entry
    required property var referral           // {name, initial, state, tone, joined, earned, earns}
    start: Monogram { person: true; text: entry.referral.initial }
    text: referral.name
    detail: referral.joined
    leads: false
    ruled: false
    enabled: false
    Column {
        spacing: 3
        Label { anchors.right: parent.right; text: entry.referral.earned; font: Type.strong; color: entry.referral.earns ? Colors.brand : Colors.muted }
        Tag { anchors.right: parent.right; text: entry.referral.state; tone: entry.referral.tone }
    }
}
