// After a month
import ".."
import Tillora.Touch

TouchShot { screen: "GuestFeedbackPage" }
