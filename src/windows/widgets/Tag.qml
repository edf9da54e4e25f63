import Tillora.Windows

// A remark on a dish or a line, such as "Less spicy".
WinBadge {
    tone: Tint.Info
    implicitHeight: 20
    radius: 4
}
