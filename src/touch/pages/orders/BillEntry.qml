import Tillora.Touch

// A saved bill in a list.
OrderEntry {
    id: entry
    required property string billId
    required brand
    required property string number
    required property int type
    required property string status
    required property int tone
    required property bool cancelled
    required property bool unsent
    required property string total
    name: number
    kind: type
    amount: total
    struck: cancelled
    waits: unsent
    Tag {
        visible: entry.status !== "Paid" && entry.status !== "On credit"
        text: entry.status
        tone: entry.tone
    }
}
