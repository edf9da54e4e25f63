pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// The pages of all places that were visited; those of the current one show.
Item {
    id: stacks
    required property var places             // a model of DestinationRows
    required property string current
    required property string restaurantId
    property PageStack stack                 // of the current place
    Repeater {
        model: stacks.places
        PlaceLoader {
            required property string placeId
            isCurrent: placeId === stacks.current
            restaurantId: stacks.restaurantId
            onShown: stack => stacks.stack = stack
        }
    }
}
