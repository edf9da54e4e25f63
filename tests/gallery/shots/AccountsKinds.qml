// What kind of account is new.
import ".."

ShellWindow { place: "accounts"; steps: ["click Add account"] }
