// A new credit card.
import ".."

ShellWindow { place: "accounts"; steps: ["click Add account", "click Credit card (own)"] }
