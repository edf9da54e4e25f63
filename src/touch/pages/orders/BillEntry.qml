import Tillora.Touch

// A saved bill in a list.
OrderEntry {
    id: entry
    required property string billId
    required property string number
    required property string time
    required property string order
    required property int type
    required property string status
    required property int tone
    required property bool cancelled
    required property string total
    name: number
    kind: type
    detail: `${time} · ${order}`
    amount: total
    struck: cancelled
    Tag {
        visible: entry.status !== "Paid"
        text: entry.status
        tone: entry.tone
    }
}
