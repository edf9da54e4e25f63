pragma Singleton
import QtQuick

// What the shell's page gives to the title bar.
QtObject {
    property Item owner                  // that page: the rest holds only while it is the outermost one on top
    property Component centre            // its search box
    property bool canGoBack: false       // inside the page
    signal back()                        // the person wants to
}
