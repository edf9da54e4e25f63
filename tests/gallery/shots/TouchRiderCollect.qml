// As a rider
import ".."

RiderShot { steps: ["tap Picked up", "sees Next stop", "tap #34, Collect …", "sees Give back"] }
