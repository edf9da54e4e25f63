// After a month: a biller counts the drawer at the end of their shift.
import ".."

TouchShot {
    screen: "DayShiftSettingsPage"
    steps: ["tap Billers work in shifts", "tap Add biller", "fill Name: Meena", "press Return", "type 4821", "press Return", "type 4821", "tap Done", "sees Any time", "tap Save", "tap New bill", "type 4821",
            "press Return", "seesNo Start shift", "press Back", "tap Meena", "tap End shift", "fill Counted cash: 0"]
}
