// After a month: what makes the sales of today.
import ".."

TouchShot { place: "reports"; steps: ["click Net sales · today, …"] }
