import QtQuick
import ".."

TouchShot {
    place: "more"
    onReady: page => page.home.help()
}
