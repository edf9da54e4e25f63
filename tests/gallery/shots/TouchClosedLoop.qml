// After a month: what was done for an unhappy guest.
import ".."
import Tillora.Touch

TouchShot { screen: "GuestFeedbackPage"; steps: ["tap Bharat Patil, 1 of 5 stars", "tap Close the loop", "tap Apologised"] }
