// After a month: a bill as a page of its own.
import ".."

ShellWindow { place: "accounts"; steps: ["click Online payments…", "click Bill SR-…"] }
