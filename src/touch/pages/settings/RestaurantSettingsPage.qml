import QtQuick
import Tillora.Pages
import Tillora.Touch

// What a restaurant tells about itself on bills and to its guests.
SettingsForm {
    id: page
    required property string restaurantId
    property int part: 0
    readonly property RestaurantSettingsController controller: RestaurantSettingsController {
        restaurantId: page.restaurantId
        closes: true
    }
    form: controller
    title: "Restaurant settings"
    saveLabel: "Save changes"
    tabs: [{value: 0, text: "Profile"}, {value: 1, text: "Contact"}, {value: 2, text: "Tax"}, {value: 3, text: "Region"}, {value: 4, text: "Hours"}]
    tab: part
    onTabChosen: value => part = value
    RestaurantProfile { visible: page.part === 0; controller: page.controller }
    RestaurantContact { visible: page.part === 1; controller: page.controller }
    RestaurantTax { visible: page.part === 2 }
    RestaurantRegion { visible: page.part === 3; controller: page.controller }
    RestaurantHours { visible: page.part === 4; controller: page.controller }
}
