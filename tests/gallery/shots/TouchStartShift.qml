// A biller types their PIN before the first bill.
import ".."

TouchShot {
    screen: "DayShiftSettingsPage"
    steps: ["tap Billers work in shifts", "tap Add biller", "fill Name: Meena", "press Return", "type 4821", "press Return", "type 4821", "tap Done", "sees Any time", "tap Save", "tap New bill", "sees PIN"]
}
