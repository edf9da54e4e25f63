import QtQuick
import Tillora.Pages
import Tillora.Windows

// What stands below the entries of a long history: why there are none, what went wrong, and the way to older ones.
Column {
    id: foot
    required property PagedHistory history
    required property string whyEmpty
    property bool goesOn: true               // older ones can be loaded
    property string more: "Load older"
    property string again: "Try again"
    width: parent?.width ?? 0
    Item {}                                  // Qt keeps the height of what went while the page was out of sight, if all of it did
    Label {
        width: parent.width
        visible: text !== ""
        topPadding: 14
        bottomPadding: 14
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: foot.whyEmpty
        color: WinPalette.textSecondary
    }
    WinRetry {
        width: parent.width
        visible: message !== ""
        message: foot.history.error
        again: foot.again
        onRetry: foot.history.retry()
    }
    Item {
        width: parent.width
        height: 56
        visible: foot.history.loading
        ProgressRing { anchors.centerIn: parent }
    }
    LinkButton {
        x: foot.whyEmpty !== "" ? (parent.width - width) / 2 : 0
        topPadding: 12
        visible: foot.goesOn && !foot.history.loading && foot.history.error === "" && foot.history.hasOlder
        text: foot.more
        onClicked: foot.history.loadOlder()
    }
}
