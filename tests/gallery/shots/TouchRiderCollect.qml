// As a rider
import ".."

RiderShot { steps: ["tap Picked up", "sees Next stop", "seesNo Starting the trip", "tap #34, Collect …", "sees Give back"] }
