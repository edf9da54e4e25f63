import QtQuick
import Tillora.Kit
import Tillora.Windows

// An amount that is asked for at the counter. A dish that is scanned meanwhile is none.
AmountField {
    id: field
    property alias shortestCode: scanner.shortest
    signal scanned()
    Keys.forwardTo: [scanner]
    BarcodeListener {
        id: scanner
        shortest: 8
        onScanned: {
            field.changed("")
            field.scanned()
        }
    }
}
