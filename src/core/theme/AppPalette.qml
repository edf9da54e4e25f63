import QtQuick

// The colours of the phone and tablet screens. In the dark, what lies over a page is lighter than the page.
QtObject {
    required property bool dark
    property bool overPage: false
    readonly property color ink: of("#16201a", "#ededed", "#f2f2f2")
    readonly property color inkSoft: of("#33423a", "#cccccc", "#d2d2d2")
    readonly property color muted: of("#66736b", "#9e9e9e", "#a6a6a6")
    readonly property color faint: of("#b7c2bc", "#5e5e5e", "#666666")
    readonly property color surface: of("#ffffff", "#121212", "#1e1e1e")
    readonly property color raised: of("#ffffff", "#1e1e1e", "#282828")
    readonly property color canvas: of("#f4f7f5", "#0c0c0c", "#181818")
    readonly property color fill: of("#f1f4f2", "#262626", "#2f2f2f")
    readonly property color line: of("#e4e9e6", "#333333", "#3c3c3c")
    readonly property color divider: of("#edf1ee", "#2b2b2b", "#323232")
    readonly property color brand: of("#067a3a", "#3fcb7e", "#3fcb7e")
    readonly property color brandSoft: of("#e6f5ec", "#15291d", "#183020")
    readonly property color brandInk: of("#075f30", "#7fdca6", "#7fdca6")
    readonly property color dangerSoft: of("#fce8e8", "#3a1d1d", "#432121")
    readonly property color danger: of("#a32020", "#ff9a92", "#ff9a92")
    readonly property color warningSoft: of("#fff4d6", "#33280f", "#3a2e12")
    readonly property color warning: of("#8a6100", "#f2c14e", "#f2c14e")
    readonly property color shade: of("#0e1411", "#2a2a2a", "#333333")
    readonly property color accent: "#3fcb7e"
    readonly property color quiet: of("#b7c2bc", "#aaaaaa", "#aaaaaa")

    function of(day: string, night: string, nightOverPage: string): string {
        return !dark ? day : overPage ? nightOverPage : night
    }
}
