import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The pages of one place, one over the other. Pages open others with  (StackView.view as PageStack).open(name, properties)
// and may refuse to be left with a function  mayLeave(): bool; one that says it has something  unsaved  is left after a question.
// One with a stack of its own, as the settings have, names it  pages.
T.StackView {
    id: stack
    required property url firstPage
    property var firstProperties: ({})
    readonly property var inner: (currentItem as Item)?.pages ?? null
    readonly property Item notices: (currentItem as Item)?.notices ?? inner?.notices ?? null       // the part of the page that they may cover
    readonly property bool canGoBack: depth > 1 || (inner?.canGoBack ?? false)
    property bool wasLeft: false                 // for another place
    property bool beginsAnew: false              // as soon as all its pages may be left
    objectName: "toastArea"                      // notices of its pages show at its foot
    clip: true
    popExit: Transition {}                       // without any, Qt keeps the pages that were left
    Component.onCompleted: push(firstPage, firstProperties, T.StackView.Immediate)

    function open(page: string, properties: var): void {
        const asking = OpenDialogs.count > 0 ? Window.activeFocusItem : null
        push(Navigation.fileOf(page), Object.assign({}, firstProperties, properties), T.StackView.Immediate).forceActiveFocus()
        if (isOverPages(asking))                 // a notification was pressed meanwhile: the dialog keeps the keyboard until it closes
            asking.forceActiveFocus()
        arrival.start()
    }
    function isOverPages(item: Item): bool {
        return item !== null && (item === T.Overlay.overlay || isOverPages(item.parent))
    }
    function mayLeave(): bool {
        if ((currentItem as Item)?.unsaved || (depth > 1 && inner?.form?.unsaved)) {     // a form beside its list goes with the page
            question.open()
            return false
        }
        return !(currentItem as Item)?.mayLeave || currentItem.mayLeave()
    }
    function beginAnew(): void {
        beginsAnew = true
        if (mayLeave())
            leave()
    }
    function goBack(): void {
        beginsAnew = false
        if (inner?.canGoBack)
            inner.goBack()
        else if (mayLeave())
            leave()
    }
    function leave(): void {                     // the page on top is done
        const isFirst = depth === 1
        if (isFirst)
            replace(null, firstPage, firstProperties, T.StackView.Immediate)
        else
            pop(T.StackView.Immediate)
        const top = currentItem as Item
        top.forceActiveFocus()
        if (isFirst)
            beginsAnew = false
        else if (beginsAnew)
            beginAnew()
    }
    function goToFirst(): void {
        pop(null, T.StackView.Immediate)
        inner?.goToFirst()
    }

    DiscardDialog {
        id: question
        onAnswered: stack.leave()
    }
    // A page can be used while it arrives: the view's own transitions would swallow clicks.
    ParallelAnimation {
        id: arrival
        NumberAnimation { target: stack.currentItem; property: "x"; from: 36; to: 0; duration: Motion.move; easing.type: Easing.OutCubic }
        NumberAnimation { target: stack.currentItem; property: "opacity"; from: 0; to: 1; duration: Motion.move }
    }
}
