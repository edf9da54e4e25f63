import QtQuick
import Tillora.Windows

// The pages of one place. They are made with the first visit and stay as they were until the restaurant changes.
Loader {
    id: place
    required property url page
    required property bool isCurrent
    required property string restaurantId
    property bool visited: isCurrent
    signal shown(PageStack stack)
    anchors.fill: parent
    active: visited
    visible: isCurrent
    focus: isCurrent
    onIsCurrentChanged: show()
    onLoaded: show()
    sourceComponent: PageStack {
        focus: true
        firstPage: (parent as PlaceLoader).page
        firstProperties: ({restaurantId: (parent as PlaceLoader).restaurantId})
    }

    function show(): void {
        if (!isCurrent)
            return
        visited = true
        if (item)
            shown(item as PageStack)
    }
}
