import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Ratings below each other, however many there are, scrolling together with what stands above them.
FocusScope {
    id: ratings
    required property FeedbackController feedback
    property alias above: head.data
    readonly property real aboveHeight: head.height + Space.medium
    readonly property bool isEmpty: list.count === 0
    clip: true
    Item {                                   // first, so that Tab comes to it first
        id: head
        z: 1
        y: (list.headerItem?.y ?? 0) - list.contentY
        width: parent.width
        height: childrenRect.height
    }
    ListView {
        id: list
        anchors.fill: parent
        focus: true
        boundsBehavior: Flickable.StopAtBounds
        spacing: Space.medium
        model: ratings.feedback.rows
        T.ScrollBar.vertical: ScrollBar {}
        header: Item {
            readonly property ListView view: ListView.view as ListView
            property real before: 0
            width: 1
            height: (view?.parent as RatingsList)?.aboveHeight ?? 0
            onHeightChanged: {
                if ((view?.contentY ?? 0) <= -before)        // still at the top: stay there
                    Qt.callLater(stay)
                else
                    before = height
            }
            function stay(): void {
                view.positionViewAtBeginning()
                before = height
            }
        }
        footer: Item { implicitHeight: Space.page }
        delegate: RatingCard { feedback: (ListView.view?.parent as RatingsList)?.feedback ?? null }
    }
}
