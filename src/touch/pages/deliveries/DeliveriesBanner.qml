import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Customers or riders wait for somebody at the counter.
Notice {
    id: banner
    required property string restaurantId
    property bool tells: false               // of each new order from the website
    property DeliveriesNotice news: DeliveriesNotice { restaurantId: banner.restaurantId; tells: banner.tells }
    visible: text !== ""
    iconName: news.alerts ? Icons.notifications : Icons.delivery
    text: Fit.parts(news.text)
    leads: true
    onClicked: Navigation.push("DeliveriesPage", {restaurantId})
    MovesPage {}
}
