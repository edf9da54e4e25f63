import QtQuick
import Tillora.Windows

// An answer that takes one click.
Button {
    width: Math.min(implicitWidth, parent?.width ?? 0)
}
