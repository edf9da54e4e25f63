import QtQuick
import Tillora.Kit
import Tillora.Windows

// Sets up a restaurant in a few short steps, with its name on a bill as it is typed.
WinAuthCard {
    id: page
    property bool adding: false          // to an account that has one already
    property OnboardingController controller: OnboardingController { adding: page.adding }
    readonly property Item notices: step             // the buttons stay free
    readonly property bool showsSteps: width >= 760
    readonly property bool showsBill: width >= 1100 && !adding
    maximumCardWidth: showsBill ? 1120 : showsSteps ? 860 : 560
    padding: 0
    Keys.onPressed: event => {
        event.accepted = event.key === Qt.Key_Return || event.key === Qt.Key_Enter
        if (event.accepted && !event.isAutoRepeat)
            controller.next()
    }

    function mayLeave(): bool {
        const first = controller.position === 0
        if (!first)
            controller.back()
        return first
    }
    function firstEmpty(): Item {
        if (controller.step === "You" && controller.fullName === "")
            return fullName
        if (controller.step === "Restaurant")
            return restaurantName
        return controller.step === "Location" && controller.inIndia && controller.state === "" ? state : go
    }

    Item {
        width: parent.width
        height: Math.max(600, Math.min(760, page.room))
        OnboardingSteps {
            id: steps
            width: page.showsSteps ? implicitWidth : 0
            height: parent.height
            visible: page.showsSteps
            steps: page.controller.steps
            position: page.controller.position
        }
        Divider {
            x: steps.width
            height: parent.height
            vertical: true
            visible: page.showsSteps
        }
        Item {
            id: column
            anchors { fill: parent; leftMargin: steps.width + 32; rightMargin: (page.showsBill ? bill.width : 0) + 32; topMargin: 24; bottomMargin: 24 }
            Caption {
                anchors.verticalCenter: help.verticalCenter
                text: `Step ${page.controller.position + 1} of ${page.controller.steps.length}`
            }
            IconButton {
                id: help
                anchors { right: parent.right; rightMargin: -Space.small }
                icon.name: Icons.help
                text: "Help and support"
                onClicked: page.controller.contactSupport()
            }
            Item {
                id: step
                anchors { fill: parent; topMargin: help.height + Space.large; bottomMargin: actions.height + Space.large }
                OnboardingStep {
                    current: page.controller.step === "You"
                    onArrived: page.firstEmpty().forceActiveFocus(Qt.TabFocusReason)
                    title: "Who's in charge?"
                    WinField {
                        id: fullName
                        label: "Full name"
                        placeholderText: "e.g. Asha Kulkarni"
                        text: page.controller.fullName
                        error: page.controller.fullNameError
                        onChanged: text => page.controller.fullName = text
                        onSubmitted: page.controller.next()
                    }
                }
                OnboardingStep {
                    current: page.controller.step === "Restaurant"
                    onArrived: page.firstEmpty().forceActiveFocus(Qt.TabFocusReason)
                    title: page.adding ? "Add a restaurant" : "Tell us about the place"
                    line: page.adding ? "It gets its own menu, settings and bills. Switch any time." : "This prints at the top of every bill."
                    WinField {
                        id: restaurantName
                        label: "Restaurant name"
                        placeholderText: "e.g. Green Leaf Kitchen"
                        text: page.controller.restaurantName
                        error: page.controller.restaurantNameError
                        onChanged: text => page.controller.restaurantName = text
                        onSubmitted: page.controller.next()
                    }
                    OnboardingBill {
                        anchors.horizontalCenter: parent.horizontalCenter
                        visible: !page.adding && !page.showsBill
                        controller: page.controller
                    }
                }
                OnboardingStep {
                    current: page.controller.step === "Location"
                    onArrived: page.firstEmpty().forceActiveFocus(Qt.TabFocusReason)
                    title: page.controller.restaurantName.trim() === "" ? "Where are you?" : `Where is ${page.controller.restaurantName.trim()}?`
                    line: "Sets your currency and the tax rules on your bills."
                    WinLabeled {
                        label: "Country"
                        SuggestField {
                            width: parent.width
                            label: "Country"
                            placeholderText: "Choose country"
                            options: page.controller.countries
                            value: page.controller.country
                            onChanged: value => page.controller.country = value
                            onSubmitted: page.controller.next()
                        }
                    }
                    WinLabeled {
                        visible: page.controller.inIndia
                        label: "State"
                        error: page.controller.stateMissing ? "Choose your state" : ""
                        Select {
                            id: state
                            width: parent.width
                            label: "State"
                            placeholderText: "Choose your state"
                            invalid: page.controller.stateMissing
                            model: page.controller.states
                            value: page.controller.state
                            onChanged: value => page.controller.state = value
                            onSubmitted: page.controller.next()
                        }
                    }
                    InfoBar {
                        width: parent.width
                        visible: page.controller.inIndia
                        tone: Tint.Success
                        message: "Bills will use ₹ INR with GST."
                    }
                }
            }
            Flow {
                id: actions
                anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
                layoutDirection: Qt.RightToLeft
                spacing: Space.small
                Button {
                    id: go
                    width: Math.max(160, implicitWidth)
                    implicitHeight: Space.mainAction
                    main: true
                    text: !page.controller.isLast ? "Continue" : page.adding ? "Add restaurant" : "Create account"
                    onClicked: page.controller.next()
                }
                Button {
                    implicitHeight: Space.mainAction
                    visible: page.controller.position > 0 || page.adding
                    icon.name: Icons.back
                    text: page.controller.position > 0 ? "Previous step" : "Back"
                    onClicked: page.controller.back()
                }
                Item {
                    width: other.width
                    height: Space.mainAction
                    visible: !page.adding
                    LinkButton {
                        id: other
                        anchors.verticalCenter: parent.verticalCenter
                        text: "Use a different account"
                        onClicked: page.controller.signOut()
                    }
                }
            }
        }
        Item {
            id: bill
            anchors.right: parent.right
            width: 340
            height: parent.height
            visible: page.showsBill
            Divider { height: parent.height; vertical: true }
            Column {
                anchors.centerIn: parent
                spacing: Space.large
                Caption {
                    anchors.horizontalCenter: parent.horizontalCenter
                    text: "How it looks on a bill"
                }
                OnboardingBill { controller: page.controller }
                Caption {
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.Wrap
                    opacity: page.controller.step === "You" ? 0 : 1          // there it is one's own
                    text: "The name you typed prints at the top of every bill."
                }
            }
        }
    }
}
