import QtQuick
import Tillora.Pages
import Tillora.Touch

// What the website tells about the place.
FormScope {
    id: scope
    required property SiteDesignController design
    required property SiteDetailsForm details
    form: details
    width: parent?.width ?? 0
    implicitHeight: card.height
    SettingsCard {
        id: card
        title: "About your place"
        FormText { field: "tagline"; label: "Tagline"; maximumLength: 90; placeholderText: "Wood-fired pizzas & South Indian classics" }
        FormText { field: "about"; label: "About"; lines: 4; maximumLength: 800; help: "A few lines about your story, food and speciality." }
        FormText { field: "announcement"; label: "Announcement"; maximumLength: 140; placeholderText: "Live music every Friday · 20% off desserts"; help: "A strip at the top of every page. Clear it when it is over." }
        FormField { label: "Facilities"; ChipSet { field: "facilities"; options: scope.details.facilities } }
        FormText { field: "wifiName"; label: "Wi-Fi name"; maximumLength: 40 }
        FormText { field: "wifiPassword"; label: "Wi-Fi password"; maximumLength: 63; help: "Anyone who opens your website can see it." }
        Button { width: parent.width; main: true; enabled: !scope.details.saving; text: "Save"; onClicked: scope.details.save() }
        Box {
            SwitchRow { text: "Popular dishes"; help: "Your favourite dishes (the star in the menu) show first, marked Popular"; value: scope.design.popular; onChanged: shown => scope.design.setPopular(shown) }
            SwitchRow { text: "Map on the home page"; help: "A Google map of your restaurant address"; value: scope.design.map; onChanged: shown => scope.design.setMap(shown) }
        }
    }
}
