import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Sets up a restaurant in a few short steps. What was typed stays, whichever way the person goes.
StepPage {
    id: page
    property bool adding: false              // to an account that has one already
    readonly property OnboardingController controller: OnboardingController { adding: page.adding }
    readonly property string name: controller.restaurantName.trim()
    readonly property bool unsaved: adding && name !== ""
    widest: 460
    steps: controller.steps.length
    step: controller.position
    stepName: controller.step
    canGoBack: adding || controller.position > 0
    backLabel: controller.position > 0 ? "Previous step" : "Back"
    title: controller.step === "You" ? "Who's in charge?"
         : controller.step === "Location" ? (name === "" ? "Where are you?" : `Where is ${name}?`)
         : adding ? "Add a restaurant" : "Tell us about\nthe place"
    onHelpWanted: controller.contactSupport()

    function chooseCountry(): void {
        const items = controller.countries
        Routes.ask("PickDialog", {title: "Choose country", items, selected: controller.country}, index => controller.country = items[index].value)
    }
    function chooseState(): void {
        const items = controller.states
        Routes.ask("PickDialog", {title: "Choose state", items, selected: controller.state}, index => controller.state = items[index].value)
    }
    function goBack(): bool {
        const inside = controller.position > 0
        if (inside)
            controller.back()
        return inside
    }

    foot: [
        TextButton {
            anchors.horizontalCenter: parent?.horizontalCenter
            visible: !page.adding && page.controller.position === 0
            text: "Use a different account"
            onClicked: page.controller.signOut()
        },
        Button {                             // in the same place on each step
            id: go
            width: parent?.width ?? 0
            main: true
            text: !page.controller.isLast ? "Continue" : page.adding ? "Add restaurant" : "Create account"
            onClicked: page.controller.next()
        }
    ]
    FormField {
        visible: page.controller.step === "You"
        label: "Full name"
        error: page.controller.fullNameError
        TextField {
            onVisibleChanged: if (visible && text === "") forceActiveFocus()
            width: parent.width
            height: Math.max(56, implicitHeight)
            label: "Full name"
            placeholderText: "Asha Kulkarni"
            EnterKey.type: Qt.EnterKeyNext
            invalid: page.controller.fullNameError !== ""
            text: page.controller.fullName
            onTextEdited: page.controller.fullName = text
            onAccepted: page.controller.next()
        }
    }
    Column {
        width: parent.width
        visible: page.controller.step === "Restaurant"
        spacing: Space.large
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: page.adding ? "It gets its own menu, settings and bills. Switch any time." : "This prints at the top of every bill."
            font: Type.text
            color: Colors.muted
        }
        FormField {
            label: "Restaurant name"
            error: page.controller.restaurantNameError
            TextField {
                onVisibleChanged: if (visible) forceActiveFocus()
                width: parent.width
                height: Math.max(56, implicitHeight)
                label: "Restaurant name"
                placeholderText: "e.g. Green Leaf Kitchen"
                EnterKey.type: Qt.EnterKeyNext
                invalid: page.controller.restaurantNameError !== ""
                text: page.controller.restaurantName
                onTextEdited: page.controller.restaurantName = text
                onAccepted: page.controller.next()
            }
        }
        Rectangle {
            width: parent.width
            height: bill.height + 2 * Space.large
            visible: !page.adding
            radius: Size.radius
            color: Colors.brandSoft
            Column {
                id: bill
                x: Space.large
                y: Space.large
                width: parent.width - 2 * x
                spacing: 4
                Caption { text: "How it looks on a bill"; color: Colors.brandInk }
                Label {
                    width: parent.width
                    wrapMode: Text.Wrap
                    maximumLineCount: 2
                    text: page.name.toUpperCase() || "YOUR RESTAURANT"
                    font: Type.section
                    color: page.name === "" ? Colors.muted : Colors.ink
                }
                Caption { width: parent.width; text: "Tax invoice · Bill #0001" }
            }
        }
    }
    Column {
        width: parent.width
        visible: page.controller.step === "Location"
        onVisibleChanged: if (visible) go.forceActiveFocus()         // the keyboard goes
        spacing: Space.large
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: "Sets your currency and the tax rules on your bills."
            font: Type.text
            color: Colors.muted
        }
        PickerField {
            label: "Country"
            mark: page.controller.countryFlag
            value: page.controller.countryName
            placeholderText: "Choose country"
            onClicked: page.chooseCountry()
        }
        PickerField {
            visible: page.controller.inIndia
            label: "State"
            value: page.controller.stateName
            placeholderText: "Choose your state"
            error: page.controller.stateMissing ? "Choose your state" : ""
            onClicked: page.chooseState()
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: page.controller.inIndia ? "Bills will use ₹ INR with GST." : `Bills will use ${page.controller.currency}. You can change it in Restaurant settings.`
            font: Type.small
            color: Colors.inkSoft
        }
    }
}
