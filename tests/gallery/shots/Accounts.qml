// After a month: where the money lies, and what happened in the bank.
import ".."

ShellWindow { place: "accounts"; steps: ["click Current account…"] }
