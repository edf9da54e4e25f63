import QtQuick
import Tillora.Kit
import Tillora.Windows

// An amount that somebody pays. A dish that is scanned meanwhile is none.
AmountField {
    id: field
    signal scanned()
    Keys.forwardTo: [scanner]
    BarcodeListener {
        id: scanner
        shortest: 6
        onScanned: {
            field.changed("")
            field.scanned()
        }
    }
}
