import QtQuick
import Tillora.Windows

// Places to go to, under the names of their groups.
EntryList {
    id: list
    required property string current
    property bool compact: false
    signal chosen(string placeId)
    onCurrentChanged: if (height > 0) reveal()
    onHeightChanged: if (height > 0) reveal()

    function reveal(): void {                // the place that is open; what is in sight stays where it is
        forceLayout()
        for (let i = 0; i < count; ++i) {
            const place = itemAtIndex(i) as PaneEntry
            if (place?.placeId === current && place.visible)         // not `selected`, which may still be that of the place before
                positionViewAtIndex(i, ListView.Contain)
        }
    }
    section.property: "group"
    section.delegate: GroupHead {
        group: section // qmllint disable unqualified
    }
    delegate: PaneEntry {
        required placeId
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
