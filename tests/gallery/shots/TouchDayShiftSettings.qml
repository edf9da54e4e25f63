// Who takes turns at the tills.
import ".."

TouchShot { screen: "DayShiftSettingsPage"; steps: ["tap Billers work in shifts", "tap Add biller", "fill Name: Meena", "press Return", "type 4821", "press Return", "type 4821", "tap Done", "sees Any time"] }
