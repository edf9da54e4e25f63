// What keeps a bill from the printer.
import ".."

TouchShot { ask: "print failed" }
