// After a month
import ".."
import Tillora.Touch

ScrolledShot { screen: "QrSitePage"; by: 560 }
