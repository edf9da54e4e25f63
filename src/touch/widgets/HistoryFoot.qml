import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What stands below the entries of a long history: why there are none, what went wrong, and the way to older ones.
Column {
    id: foot
    required property PagedHistory history
    required property string whyEmpty
    property bool goesOn: true               // older ones can be loaded
    property string more: "Load older"
    property string again: "Try again"
    width: parent?.width ?? 0
    Item {}                                  // Qt keeps the height of what went while the screen was out of sight, if all of it did
    Label {
        width: parent.width
        visible: text !== ""
        topPadding: Space.medium
        bottomPadding: Space.medium
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: foot.history.error || foot.whyEmpty
        color: Colors.muted
    }
    TextButton {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: foot.history.error !== ""
        text: foot.again
        onClicked: foot.history.retry()
    }
    Caption {
        width: parent.width
        visible: foot.history.loading
        topPadding: Space.medium
        bottomPadding: Space.medium
        horizontalAlignment: Text.AlignHCenter
        text: "Loading…"
    }
    TextButton {
        x: foot.whyEmpty !== "" ? (parent.width - width) / 2 : -horizontalPadding
        visible: foot.goesOn && !foot.history.loading && foot.history.error === "" && foot.history.hasOlder
        text: foot.more
        onClicked: foot.history.loadOlder()
    }
}
