// After a month: how own delivery went today.
import ".."

TouchShot { place: "reports"; steps: ["tap Own delivery"] }
