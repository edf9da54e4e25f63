import Tillora.Pages
import Tillora.Touch

// For who sells and delivers: which of the two they do now.
SegmentedTabs {
    required property HomeController home
    visible: home.alsoDelivers
    options: [{value: false, text: "Billing"}, {value: true, text: "Own delivery"}]
    selected: home.delivering
    onChanged: value => home.delivering = value
}
