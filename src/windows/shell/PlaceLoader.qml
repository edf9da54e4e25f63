import QtQuick
import Tillora.Windows

// The pages of one place. They are made with the first visit and stay as they were until the restaurant changes. Those that nobody sees
// keep their size, too: a window would have to lay out all of them for each pixel that it grows.
Loader {
    id: place
    required property url page
    required property bool isCurrent
    required property string restaurantId
    property bool visited: isCurrent
    signal shown(PageStack stack)
    active: visited
    visible: isCurrent
    focus: isCurrent
    Binding on width { when: place.isCurrent; value: place.parent.width; restoreMode: Binding.RestoreNone }
    Binding on height { when: place.isCurrent; value: place.parent.height; restoreMode: Binding.RestoreNone }
    onIsCurrentChanged: {
        if (!isCurrent && item)
            (item as PageStack).wasLeft = true
        show()
    }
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
