import QtQuick
import Tillora.Windows

// Places to go to, under the names of their groups.
EntryList {
    id: list
    required property string current
    property bool compact: false
    signal chosen(string placeId)
    onCurrentChanged: reveal()
    onHeightChanged: {
        positionViewAtBeginning()
        reveal()
    }

    function reveal(): void {                // the place that is open
        forceLayout()
        for (let i = 0; i < count; ++i) {
            if ((itemAtIndex(i) as PaneEntry)?.selected)
                positionViewAtIndex(i, ListView.Contain)
        }
    }
    section.property: "group"
    section.delegate: GroupHead {
        group: section // qmllint disable unqualified
    }
    delegate: PaneEntry {
        required property string placeId
        required property string iconName
        required property string group
        required badge
        readonly property PlaceList list: ListView.view as PlaceList
        width: list?.width ?? 0
        height: group === "footer" ? 0 : implicitHeight
        visible: group !== "footer"
        icon.name: iconName
        selected: list?.current === placeId
        compact: list?.compact ?? false
        onClicked: list.chosen(placeId)
    }
}
