// After a month: cash goes to the bank.
import ".."

ShellWindow { place: "accounts"; steps: ["click Transfer"] }
