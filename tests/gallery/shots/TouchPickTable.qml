// An order for a table begins with the table.
import ".."

TouchShot { steps: ["click Dine-in"] }
