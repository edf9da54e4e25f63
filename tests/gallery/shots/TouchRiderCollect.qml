// As a rider
import ".."

RiderShot { steps: ["tap Picked up", "sees Next stop", "tap Collect …", "sees Give back"] }
