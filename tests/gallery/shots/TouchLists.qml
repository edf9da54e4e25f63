import QtQuick
import Tillora.Kit
import Tillora.Touch
import ".."

// Lists, with long names, and where there is nothing yet.
TouchCanvas {
    Page {
        anchors.fill: parent
        title: "Lists"
        tinted: true
        ScrollPane {
            anchors.fill: parent
            margin: Fit.margin(width)
            above: Space.large
            spacing: Space.large
            Box {
                Entry { iconName: Icons.customer; text: "வெங்கடேஸ்வரா பாரம்பரிய செட்டிநாடு உணவகம் மற்றும் இனிப்பகம்"; detail: "98860 44120"; tag: "Due"; ruled: false }
                Entry { iconName: Icons.customer; text: "Anand Textiles Pvt Ltd"; dimmed: true; tag: "Off"; ruled: false }
            }
            Card {
                title: "Suppliers"
                EmptyState {
                    icon: Icons.store
                    title: "No suppliers yet"
                    message: "Add whom you buy from, and their bills are a tap away."
                    examples: [{title: "Krishna Dairy", detail: "Milk, paneer, curd"}, {title: "Fresh Farm", detail: "Vegetables"}]
                    action: "Add supplier"
                }
            }
            Card {
                title: "Bills"
                EmptyState { icon: Icons.receipt; title: "No bills yet today"; message: "Bills you save show up here." }
            }
        }
    }
}
