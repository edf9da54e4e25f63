pragma Singleton
import QtQuick
import Tillora.Kit

// The colours of the desktop by their role; the hover and selected fills lie over whatever is below them.
QtObject {
    id: palette
    readonly property color windowBackground: Theme.dark ? "#1c1f1d" : "#eef1ef"
    readonly property color layer: Theme.dark ? "#242725" : "#f9faf9"
    readonly property color card: Theme.dark ? "#2c2f2d" : "#ffffff"
    readonly property color subtle: Theme.dark ? "#303331" : "#f7f8f7"
    readonly property color flyout: Theme.dark ? "#2c2c2c" : "#fcfcfc"
    readonly property color stroke: Theme.dark ? "#383b39" : "#e2e5e3"
    readonly property color strokeStrong: Theme.dark ? "#454846" : "#d3d7d4"
    readonly property color hover: Theme.dark ? "#0fffffff" : "#0b000000"
    readonly property color selected: Theme.dark ? "#1affffff" : "#13000000"
    readonly property color text: Theme.dark ? "#ffffff" : "#1a1a1a"
    readonly property color textSecondary: Theme.dark ? "#cfd2d0" : "#5a5d5b"
    readonly property color textTertiary: Theme.dark ? "#b4b7b5" : "#6b6e6c"
    readonly property color accent: Theme.dark ? "#4cc38a" : "#067a3a"
    readonly property color accentText: Theme.dark ? "#6bd6a0" : "#056b33"
    readonly property color overAccent: Theme.dark ? "#06200f" : "#ffffff"
    readonly property alias onAccent: palette.overAccent      // a value given to "on…" would be taken for a handler
    readonly property color successFill: Theme.dark ? "#173a26" : "#e1f2e7"
    readonly property color successInk: Theme.dark ? "#a3e8c1" : "#055529"
    readonly property color danger: Theme.dark ? "#ff99a4" : "#c42b1c"
    readonly property color dangerFill: Theme.dark ? "#442726" : "#fde7e9"
    readonly property color dangerInk: Theme.dark ? "#ffb4bc" : "#9f1f12"
    readonly property color warningInk: Theme.dark ? "#fce100" : "#7a4a00"
    readonly property color warningFill: Theme.dark ? "#433519" : "#fff4ce"
    readonly property color infoInk: Theme.dark ? "#99d6ff" : "#005fb8"
    readonly property color infoFill: Theme.dark ? "#1f3445" : "#e8f1fb"
    readonly property color veg: Theme.dark ? "#4cc38a" : "#1e8a3e"
    readonly property color nonVeg: Theme.dark ? "#ff8a80" : "#b3261e"
    readonly property color egg: Theme.dark ? "#ffb74d" : "#b86e00"

    // By Tint.
    readonly property list<color> toneFill: [selected, successFill, warningFill, dangerFill, infoFill]
    readonly property list<color> toneInk: [textSecondary, successInk, warningInk, dangerInk, infoInk]
    readonly property list<color> toneDot: [textTertiary, accent, "#c98a00", "#c42b1c", infoInk]
}
