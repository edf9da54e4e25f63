import QtQuick

Item {
    width: parent?.width ?? 0
    height: 13
    Rectangle { y: 6; width: parent.width; height: 1; color: "#cbd3ce" }
}
