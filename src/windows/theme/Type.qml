pragma Singleton
import QtQuick

// The type scale of the desktop. A Label knows the height of its lines from the size.
QtObject {
    readonly property string family: "Tillora Text"
    readonly property string titleFamily: "Tillora Title"         // figures as wide as they are: not for columns
    readonly property font key: make(11, Font.Normal)
    readonly property font caption: make(12, Font.Normal)
    readonly property font captionStrong: make(12, Font.DemiBold)
    readonly property font group: Qt.font({family: family, pixelSize: 12, weight: Font.DemiBold, letterSpacing: 0.4, capitalization: Font.AllUppercase})
    readonly property font body: make(14, Font.Normal)
    readonly property font strong: make(14, Font.DemiBold)       // names and amounts
    readonly property font struck: Qt.font({family: family, pixelSize: 14, weight: Font.DemiBold, strikeout: true})
    readonly property font title: tight(20)                      // of pages and sections
    readonly property font due: tight(24)                        // what a table owes
    readonly property font figure: tight(28)                     // the one that matters
    readonly property font total: tight(40)                      // of a bill that is looked at
    readonly property font struckTotal: tight(40, true)

    function make(size: int, weight: int): font {
        return Qt.font({family: family, pixelSize: size, weight: weight})
    }
    function tight(size: int, struck: bool): font {       // large letters stand too far apart otherwise
        return Qt.font({family: titleFamily, pixelSize: size, weight: Font.DemiBold, letterSpacing: -0.02 * size, strikeout: struck ?? false})
    }
    function inParts(text: string): string {              // "9000000101 · Advance ₹500" breaks between its parts, never in them
        return text.split(" · ").map(part => part.replace(/ /g, "\u00a0")).join(" · ")
    }
    function lineHeight(size: int): int {
        return size <= 12 ? 16 : size <= 14 ? 20 : size <= 20 ? 28 : size <= 28 ? 36 : 48
    }
}
