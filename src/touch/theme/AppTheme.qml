pragma Singleton
import QtQuick
import Tillora.Kit

// What the phone and tablet screens are drawn with.
QtObject {
    readonly property AppPalette colors: AppPalette { dark: Theme.dark }
    readonly property AppPalette colorsOverPage: AppPalette { dark: Theme.dark; overPage: true }    // in dialogs, sheets and loaders
    readonly property color scrim: Theme.dark ? "#b3000000" : "#520e1411"    // behind them
}
