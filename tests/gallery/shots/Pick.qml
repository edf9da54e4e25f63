import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    PickDialog {
        visible: true
        title: "Supplier"
        items: ["Anand Dairy", "Bharat Vegetables", "City Gas", "Deccan Spices", "Fresh Catch", "Ganga Rice Mills", "Hyderabad Meat Company", "Indus Beverages", "Jaya Packaging", "Kaveri Oil Mills", "Lakshmi Stores"].map((text, i) => ({text, trailing: i % 3 ? "" : "₹" + (i + 1) * 420 + " due"}))
    }
}
