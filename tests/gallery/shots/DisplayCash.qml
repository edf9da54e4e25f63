import QtQuick
import QtQuick.Templates as T
import Tillora.Pages
import Tillora.Windows

// To pay in cash.
T.ApplicationWindow {
    visible: true
    CustomerDisplayView {
        anchors.fill: parent
        shown: GuestDisplay { message: `{"k": "pay", "name": "Spice Route", "lines": [{"n": "Paneer Butter Masala", "q": "2", "a": 62000, "d": "Full"}, {"n": "Hyderabadi Chicken Biryani", "q": "1", "a": 98000, "d": "Family pack"}, {"n": "Butter Naan", "q": "4", "a": 26000}, {"n": "गुलाब जामुन", "q": "0.5 kg", "a": 24000}, {"n": "Masala Chai", "q": "2", "a": 8000}, {"n": "Mango Lassi", "q": "1", "a": 12000, "d": "Large"}], "sub": 230000, "disc": 15000, "tax": 10750, "ro": 50, "total": 225800, "rcv": 250000, "change": 24200}` }
    }
}
