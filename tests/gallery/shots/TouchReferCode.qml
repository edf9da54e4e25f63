import ".."
import Tillora.Touch

TouchShot {
    screen: "ReferEarnPage"
    steps: ["sees Share", "fill Referral code: 12345678", "tap Add code"]
    onReady: Routes.ask("ReferralCodeSheet", {}, () => {})
}
