import QtQuick
import Tillora.Pages

// One field of the form around a control: what was typed there, and what is wrong with it. Controls that have a `field` use it,
// so that a page needs to say no more than the field's name.
QtObject {
    id: at
    required property Item control
    required property string name
    readonly property FormScope scope: {
        let above = control
        while (above && !(above as FormScope))
            above = above.parent
        return above as FormScope
    }
    readonly property var form: name === "" ? null : scope?.form ?? null
    readonly property var value: form?.draft[name]
    readonly property string text: value ?? ""
    readonly property string error: form?.errors[name] ?? ""
    readonly property Connections complaints: Connections {
        target: at.form
        function onComplained(field: string): void {
            if (field === at.name)
                at.control.forceActiveFocus(Qt.TabFocusReason)
        }
    }

    function set(value: var): void {
        form?.set(name, value)
    }
}
