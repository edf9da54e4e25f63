import QtQuick

// Notices of the pages in it show at its foot.
Item {
    objectName: "toastArea"
}
