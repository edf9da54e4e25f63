import QtQuick
import Tillora.Windows

// The title of a page's section.
Label {
    font: Type.title
    Accessible.role: Accessible.Heading
}
