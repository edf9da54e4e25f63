import QtQuick
import Tillora.Pages
import ".."

TouchShot {
    id: shot
    screen: "StaffScanPage"
    properties: ({controller: join})
    StaffJoinController { id: join }
}
