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
    width: parent?.width ?? 0
    Label {
        width: parent.width
        visible: text !== ""
        topPadding: Space.medium
        bottomPadding: Space.medium
        wrapMode: Text.Wrap
        text: foot.whyEmpty
        font: Type.smallText
        color: Colors.muted
    }
    Label {
        width: parent.width
        visible: text !== ""
        topPadding: Space.medium
        wrapMode: Text.Wrap
        text: foot.history.error
        font: Type.smallText
        color: Colors.danger
    }
    TextButton { x: -horizontalPadding; visible: foot.history.error !== ""; text: "Try again"; onClicked: foot.history.retry() }
    TextButton {
        x: -horizontalPadding
        visible: foot.history.loading || (foot.goesOn && foot.history.error === "" && foot.history.hasOlder)
        enabled: !foot.history.loading
        text: foot.history.loading ? "Loading…" : "Load older"
        onClicked: foot.history.loadOlder()
    }
}
