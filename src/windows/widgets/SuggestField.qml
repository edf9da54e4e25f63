import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// One of many known answers, found by typing a part of its name. The page keeps the value: it gives `value` and listens
// to changed.
TextField {
    id: field
    required property var options        // [{value, text, mark}]
    property var value
    readonly property var known: Array.from(options, option => ({value: option.value, text: option.text, mark: option.mark ?? "", name: option.text.toLowerCase()}))
    readonly property var chosen: known.find(option => option.value === value)
    property string shown: chosen?.text ?? ""
    property var read                    // takes the text; gives the answer that it is, if it needs no list
    readonly property var found: {
        const query = typed ? text.trim().toLowerCase() : ""
        const begins = known.filter(option => option.name.startsWith(query))
        const contains = known.filter(option => option.name.indexOf(query) > 0)
        return begins.concat(contains)
    }
    property bool typed: false           // since the answer was shown
    property bool moved: false           // through the list
    signal changed(var value)
    signal submitted()                   // Enter, with nothing left to choose
    prefix: typed ? "" : chosen?.mark ?? ""

    function show(): void {
        text = shown
        typed = moved = false
        list.close()
    }
    function open(): void {
        list.open()
        list.current = Math.max(0, found.indexOf(chosen))
    }
    function take(answer: var): void {
        show()                           // what the page says, until it says otherwise
        if (answer !== undefined && answer !== value)
            changed(answer)
    }
    function answer(): var {
        if (!typed)
            return undefined
        const whole = text.trim().toLowerCase()
        return read ? read(whole) : known.find(option => option.name === whole)?.value
    }
    function move(by: int): void {
        if (!list.visible)
            return open()
        moved = true
        list.move(by)
    }

    Component.onCompleted: show()
    onShownChanged: show()
    onPressed: open()
    onTextEdited: {
        typed = true
        moved = false
        const whole = answer()
        list.current = Math.max(0, found.findIndex(option => option.value === whole))
        found.length > 0 ? list.open() : list.close()
    }
    onActiveFocusChanged: activeFocus ? selectAll() : take(answer())
    onAccepted: {
        if (typed || list.visible)
            take((moved ? undefined : answer()) ?? found[list.current]?.value)
        else
            submitted()
    }
    Keys.onDownPressed: move(1)
    Keys.onUpPressed: move(-1)
    Keys.onEscapePressed: event => {
        event.accepted = list.visible
        show()
    }
    SuggestionList {
        id: list
        closePolicy: T.Popup.CloseOnPressOutsideParent
        entries: field.found
        onChosen: index => field.take(field.found[index].value)
    }
}
