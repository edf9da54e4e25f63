// After a month: a paid bill is to be cancelled, and its guest gets the money back.
import ".."

ShellWindow { place: "orders"; steps: ["click SR-1167…", "click Cancel bill", "click Wrong order"] }
