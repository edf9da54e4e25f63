import Tillora.Pages
import Tillora.Touch

// What became of a test print.
Tag {
    required property bool testing
    required property var tested             // whether it was sent; undefined: there was none
    text: testing ? "Printing…" : tested === undefined ? "" : tested ? "Test sent" : "Test failed"
    tone: testing ? Tint.Neutral : tested ? Tint.Success : Tint.Danger
}
