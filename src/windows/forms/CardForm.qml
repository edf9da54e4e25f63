import Tillora.Windows

// The form of a customer, of money, points or offers: FormCards on the page's ground; the word for deleting stands at its foot, and
// "On" or "Off" beside its switches.
WinFormFrame {
    cards: true
}
