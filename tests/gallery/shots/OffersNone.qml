import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// Before anybody has made an offer.
T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    NoRules {
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: 20 }
        kind: ({title: "No offers yet", message: "Make a bill discount, an item discount, buy X get Y, a combo price or a free item. Choose the days and order types it runs on.",
                examples: [{title: "Weekend 10% off", detail: "Bill discount · Sat, Sun"}, {title: "Buy 2 get 1 free", detail: "Buy X get Y · All days"}, {title: "Free dessert over ₹999", detail: "Free item · Dine-in"}]})
    }
}
