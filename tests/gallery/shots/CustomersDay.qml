// After a month: the birthday of somebody new.
import ".."

ShellWindow { place: "customers"; steps: ["click Add customer", "click Birthday, Add"] }
