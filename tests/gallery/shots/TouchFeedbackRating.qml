// After a month: what an unhappy guest said.
import ".."
import Tillora.Touch

TouchShot { screen: "GuestFeedbackPage"; steps: ["tap All · 3 new", "tap 1–3 ★"] }
