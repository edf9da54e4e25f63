// After a month: beside an open navigation, where the cards lie below each other.
import ".."

ShellWindow { place: "home"; steps: ["click Close navigation", "click Open navigation"] }
