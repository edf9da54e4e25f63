pragma Singleton
import QtQuick

// How many dialogs wait for an answer, one over the other.
QtObject {
    property int count: 0
    property real margin: 0              // at each side of the one in front
}
