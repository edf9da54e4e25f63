import QtQuick

// A cover of the guests' website.
Rectangle {
    id: shade
    required property color from
    required property color to
    gradient: Gradient {
        orientation: Gradient.Horizontal
        GradientStop { position: 0; color: shade.from }
        GradientStop { position: 1; color: shade.to }
    }
}
