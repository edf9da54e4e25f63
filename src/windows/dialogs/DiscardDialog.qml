import Tillora.Windows

// Before typed text is lost.
ConfirmDialog {
    title: "Discard what you typed?"
    message: "It is not saved yet."
    confirmLabel: "Discard"
    cancelLabel: "Keep editing"
    danger: true
}
