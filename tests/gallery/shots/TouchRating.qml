// After a month: what can be done about an unhappy guest.
import ".."
import Tillora.Touch

TouchShot { screen: "GuestFeedbackPage"; steps: ["tap Bharat Patil, 1 of 5 stars"] }
