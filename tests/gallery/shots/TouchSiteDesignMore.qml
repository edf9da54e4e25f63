// After a month
import ".."
import Tillora.Touch

ScrolledShot { screen: "SiteDesignPage"; by: 900 }
