// As a captain: a manager has to allow what is taken off, and has no PIN yet.
import ".."

ShellWindow {
    place: "tables"
    steps: ["click Table T7", "click Bill", "click Remove", "press Return", "click Settle", "sees Manager approval", "type 4826", "press Return", "sees No owner or manager of this restaurant has this PIN."]
}
