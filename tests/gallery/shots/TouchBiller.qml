// Somebody who takes turns at the tills is added.
import ".."

TouchShot { screen: "DayShiftSettingsPage"; steps: ["tap Add biller", "fill Name: Meena", "press Return", "type 1234", "tap Done", "sees Pick a PIN that is not 1111 or 1234."] }
