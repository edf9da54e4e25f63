import Tillora.Touch
import ".."

TouchShot {
    id: shot
    place: "more"
    onReady: partner.open()
    SalesPartnerSheet { id: partner; restaurantId: shot.restaurantId }
}
