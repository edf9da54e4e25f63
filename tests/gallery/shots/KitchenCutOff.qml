// With a kitchen that was cut off
import ".."

ShellWindow { place: "kitchen" }
