// After a month: a biller counts the drawer at the end of their shift.
import ".."

TouchShot {
    place: "more"
    steps: ["tap Day and shifts", "tap Billers work in shifts", "tap Add biller", "fill Name: Meena", "press Return", "type 4821", "press Return", "type 4821",
            "tap Done", "seesNo Done", "tap Close the day", "tap Save", "tap Counter", "tap New bill",
            "sees Who is billing on this till?", "type 4821", "press Return", "sees Quick dish", "seesNo Start shift", "press Back", "tap Meena", "tap End shift", "fill Counted cash: 0"]
}
