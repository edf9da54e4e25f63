// After a month
import ".."

ShellWindow { place: "expenses"; steps: ["click Gas & fuel, ₹…"] }
