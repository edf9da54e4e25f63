// After a month: which dishes of an order go out.
import ".."

TouchShot { steps: ["click Served, …"] }
