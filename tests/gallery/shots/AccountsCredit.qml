// After a month: what customers owe.
import ".."

ShellWindow { place: "accounts"; steps: ["click Credit, Customer dues to collect…"] }
