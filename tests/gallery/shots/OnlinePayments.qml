// After a month: what guests paid online, and what has to go back.
import ".."

ShellWindow { place: "accounts"; varies: true; steps: ["click Online payments…"] }
