// After a month: what guests paid online, and what has to go back.
import ".."

ShellWindow { place: "accounts"; steps: ["click Online payments…"] }
