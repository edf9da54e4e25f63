import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Photos of a menu are sent and read. Nobody needs to wait for it here.
Page {
    id: page
    required property string restaurantId
    property var photos                      // to be sent …
    property string scanId                   // … or a scan to follow
    property var whenLeft: () => {}              // result => …
    readonly property bool working: job.stage < MenuScanController.NotSent
    title: working ? "" : "Reading your menu"

    function goBack(): bool {
        job.leave()
        return true
    }

    MenuScanController {
        id: job
        restaurantId: page.restaurantId
        photos: page.photos
        scanId: page.scanId
        onMenuFound: found => Navigation.push("MenuReviewPage", {restaurantId: page.restaurantId, found, whenLeft: imported => job.reviewed(imported)})
        onLeft: result => {
            const whenLeft = page.whenLeft
            Navigation.pop()
            whenLeft(result)
        }
    }
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 480, Space.page)
        above: Space.page
        below: Space.page
        Column {
            width: parent.width
            visible: page.working
            spacing: Space.large
            Item {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 150
                height: 195
                clip: true
                PaperMenu { anchors.fill: parent; border.color: Colors.line }
                Rectangle {
                    width: parent.width
                    height: 3
                    color: Colors.focus
                    y: Motion.reduced ? parent.height / 2 : 0
                    NumberAnimation on y { running: page.working && !Motion.reduced; loops: Animation.Infinite; from: 0; to: 192; duration: 1200 }
                }
            }
            Column {
                width: parent.width
                spacing: 4
                EvenText { text: job.title; font: Type.sheet; Accessible.role: Accessible.Heading }
                EvenText { text: job.detail; color: Colors.muted }
            }
            ScanSteps { scan: job }
            Column {
                width: parent.width
                visible: job.stage === MenuScanController.Reading
                spacing: Space.medium
                EvenText {
                    text: "You can keep billing. We'll notify you when it's ready, and it stays under Menu → Import for 7 days."
                    font: Type.smallText
                    color: Colors.muted
                }
                Button {
                    anchors.horizontalCenter: parent.horizontalCenter
                    text: "Go back to billing"
                    onClicked: {
                        const pages = page.T.StackView.view as PageStack
                        Routes.wanted = "counter"
                        pages.goHome()
                    }
                }
            }
        }
        ScanProblem { visible: !page.working; scan: job }
    }
    ActionBar {
        id: foot
        widest: 480
        least: Space.page
        visible: job.stage === MenuScanController.NotSent || job.stage === MenuScanController.Failed
        Button {
            width: parent.width
            main: true
            text: job.retakeHelps ? "Retake photos" : "Try again"
            onClicked: job.tryAgain()
        }
    }
}
