pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The photos of a printed menu, one page each, before they are read.
Page {
    id: page
    required property string restaurantId
    required property var whenLeft               // imported => …
    title: "Scan menu"
    actions: Label { anchors.verticalCenter: parent?.verticalCenter; rightPadding: Space.medium; text: `${photos.count + photos.pending} of 6`; color: Colors.muted }

    function close(imported: bool): void {
        const whenLeft = page.whenLeft
        Navigation.pop()
        whenLeft(imported)
    }
    function follow(result: string): void {
        if (result === "retake")
            photos.startAgain()
        else if (result !== "")
            close(result === "imported")
    }

    MenuPhotosController { id: photos; onGaveUp: page.close(false) }
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 720, Space.large)
        above: Space.small
        below: Space.large
        spacing: Space.large
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: photos.count < 2 ? "One photo per page. Add the other pages too." : "Hold a photo to move it. Pages are read in this order."
            color: Colors.inkSoft
        }
        Item {
            id: pages
            property Item under: null            // the tile that another one is carried over
            readonly property int columns: width > 600 ? 4 : 3
            readonly property real each: (width - (columns - 1) * 10) / columns
            width: parent.width
            height: tiles.height
            Grid {
                id: tiles
                columns: pages.columns
                spacing: 10
                Repeater {
                    model: photos.photos
                    MenuPhotoTile {
                        width: pages.each
                        height: pages.each * 4 / 3
                        under: pages.under
                        onCarried: over => pages.under = over
                        onRemoved: photos.remove(photoId)
                        onDropped: onPhotoId => photos.move(photoId, onPhotoId)
                    }
                }
                Repeater {
                    model: photos.pending
                    Rectangle {
                        width: pages.each
                        height: pages.each * 4 / 3
                        radius: Size.radius
                        color: Colors.fill
                        BusyCover { shown: true }
                    }
                }
                Pressable {
                    id: add
                    width: pages.each
                    height: pages.each * 4 / 3
                    visible: photos.hasRoom
                    text: "Add page"
                    onClicked: photos.pick()
                    background: Rectangle { radius: Size.radius; color: add.down ? Colors.fill : Colors.raised; border.color: Colors.edge }
                    Column {
                        anchors.centerIn: parent
                        spacing: Space.tiny
                        Icon { anchors.horizontalCenter: parent.horizontalCenter; name: Icons.add; size: 24; color: Colors.brand }
                        Label { text: add.text; font: Type.smallStrong; color: Colors.brand; Accessible.ignored: true }
                    }
                    FocusRing { shown: add.visualFocus }
                }
            }
        }
        Rectangle {
            id: poor
            readonly property var photo: photos.warning ?? null
            width: parent.width
            height: advice.height + 24
            visible: photo !== null
            radius: Size.radius
            color: Colors.warningSoft
            Column {
                id: advice
                x: 14
                y: 12
                width: parent.width - 28
                spacing: Space.small
                Label { width: parent.width; wrapMode: Text.Wrap; text: poor.photo?.text ?? ""; font: Type.small; color: Colors.warning }
                Row {
                    spacing: Space.small
                    Button { text: `Retake photo ${poor.photo?.number ?? 0}`; onClicked: photos.retake(poor.photo.photoId) }
                    Button { quiet: true; text: "Keep it"; onClicked: photos.keep(poor.photo.photoId) }
                }
            }
        }
        Caption { width: parent.width; visible: photos.count > 0; wrapMode: Text.Wrap; text: "Takes about a minute. You can leave while it reads." }
    }
    ActionBar {
        id: foot
        Button {
            width: parent.width
            main: true
            enabled: photos.canRead
            text: photos.readLabel
            onClicked: Navigation.push("MenuScanPage", {restaurantId: page.restaurantId, photos: photos.jpegs(), whenLeft: result => page.follow(result)})
        }
    }
}
