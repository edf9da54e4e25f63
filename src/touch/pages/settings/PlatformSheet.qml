pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The terms of one delivery app. For a new one it asks first which it is.
FormSheet {
    id: sheet
    required property string restaurantId
    required property string platformId      // empty: a new one
    property string suggestion               // an app that we know
    readonly property bool isNew: platformId === ""
    property bool asksWhich: isNew && suggestion === ""
    property bool showsFees: false
    readonly property string name: app.draft?.name.trim() ?? ""
    readonly property var errors: app.errors
    readonly property string problem: errors.commission ?? ""
    onProblemChanged: if (problem !== "") showsFees = true
    form: PlatformForm {
        id: app
        restaurantId: sheet.restaurantId
        platformId: sheet.platformId
        suggestion: sheet.suggestion
    }
    property PlatformsController others: PlatformsController { restaurantId: sheet.restaurantId }
    title: asksWhich ? "Which app?" : isNew ? `${name}’s terms` : `Edit ${app.storedName}`
    subtitle: asksWhich ? "We fill in typical terms. You can change every number next." : ""
    saveLabel: asksWhich ? "" : !isNew ? "Save" : name === "" ? "Add platform" : `Add ${name}`
    removeLabel: isNew ? "" : "Delete"

    function choose(name: string): void {
        app.choose(name)
        asksWhich = false
    }
    function chooseTyped(): void {
        other.problem = app.nameProblem(other.text)
        if (other.problem === "")
            choose(other.text)
    }

    Column {
        width: parent.width
        visible: sheet.asksWhich
        spacing: Space.small
        Repeater {
            model: sheet.others.suggestions
            KnownPlatform { onClicked: sheet.choose(modelData.name) }
        }
        FormField {
            label: "Or name another"
            error: other.problem
            Row {
                width: parent.width
                spacing: Space.small
                TextField {
                    id: other
                    property string problem
                    width: parent.width - next.width - parent.spacing
                    label: "Another app"
                    placeholderText: "Magicpin, your own website…"
                    onTextEdited: problem = ""
                    onAccepted: sheet.chooseTyped()
                }
                Button {
                    id: next
                    height: other.height
                    icon.name: Icons.arrowRight
                    Accessible.name: "Next"
                    onClicked: sheet.chooseTyped()
                }
            }
        }
    }
    Column {
        width: parent.width
        visible: !sheet.asksWhich
        spacing: Space.medium
        TextButton {
            visible: sheet.isNew && sheet.suggestion === ""
            leftPadding: 0
            icon.name: Icons.back
            text: "Another app"
            onClicked: sheet.asksWhich = true
        }
        FormText { visible: !sheet.isNew || (sheet.errors.name ?? "") !== ""; field: "name"; label: "Name" }
        Box {
            PercentRow { field: "commission"; text: "Commission"; detail: "Of the order before GST"; step: 1; form: app }
            PercentRow { field: "markup"; text: sheet.name === "" ? "Prices on the app" : `Prices on ${sheet.name}`; detail: app.priceExample; prefix: "+"; step: 5; form: app }
        }
        Box {
            Entry {
                text: "Fees and taxes"
                detail: app.feesText
                leads: false
                ruled: sheet.showsFees
                onClicked: sheet.showsFees = !sheet.showsFees
                Label { anchors.verticalCenter: parent?.verticalCenter; text: sheet.showsFees ? "Done" : "Edit"; font: Type.smallStrong; color: Colors.brand }
            }
            Column {
                x: Space.large
                width: parent.width - 2 * x
                visible: sheet.showsFees
                topPadding: Space.medium
                bottomPadding: Space.medium
                spacing: Space.medium
                Grid {
                    id: fees
                    readonly property real each: (width - columnSpacing) / 2
                    width: parent.width
                    columns: 2
                    columnSpacing: Space.medium
                    rowSpacing: Space.medium
                    FeeText { width: fees.each; field: "gateway"; label: "Payment gateway"; suffix: "%"; placeholderText: "1.84" }
                    FeeText { width: fees.each; field: "fixed"; label: "Fixed fee / order"; prefix: app.symbol; placeholderText: "0" }
                    FeeText { width: fees.each; field: "feeGst"; label: "GST on fees"; suffix: "%" }
                    FeeText { width: fees.each; field: "tds"; label: "TDS / TCS held"; suffix: "%" }
                }
                Caption {
                    width: parent.width
                    wrapMode: Text.Wrap
                    text: "Gateway is on what the customer paid; TDS on the order before GST. GST on fees is charged on the commission, fixed fee and gateway fee."
                }
            }
            SwitchRow {
                field: "paysGst"
                text: sheet.name === "" ? "The app pays the GST" : `${sheet.name} pays the GST`
                help: "Section 9(5). Turn off only if you pay it yourself."
            }
            SwitchRow { visible: !sheet.isNew; field: "hidden"; text: "Hide on new bills" }
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: sheet.problem
            color: Colors.danger
        }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "Bills keep a copy of these terms, so changing them later never changes old bills." }
    }
    pinned: PayoutBar { visible: !sheet.asksWhich; payout: app.payout }
}
