import QtQuick
import Tillora.Pages
import Tillora.Touch

// Tells of something off that this visit has brought.
Sheet {
    id: sheet
    required property ProductController shop
    title: "Still thinking it over?"
    confirmLabel: "Got it"
    onConfirmed: accept()
    Column {
        width: parent.width
        spacing: 16
        Label { width: parent.width; wrapMode: Text.Wrap; text: `Here is ${sheet.shop.comeback} off ${sheet.shop.product.title}, on top of any offer. It is yours for the next 24 hours.`; color: Colors.inkSoft }
        ComebackCard { shop: sheet.shop }
    }
}
