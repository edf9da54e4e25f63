// After a month: all that happened on somebody's account.
import QtQuick.Templates as T
import Tillora.Windows
import ".."

ShellWindow {
    property bool opened: false
    place: "customers"
    onShown: page => {
        if (!opened)
            (page.T.StackView.view as PageStack).open("WinStatementPage", {customerId: "CUS001"})
        opened = true
    }
}
