// As a rider
import ".."

RiderShot { steps: ["tap On duty…", "sees End duty"] }
